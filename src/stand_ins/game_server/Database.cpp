/*
 * Runs SQL on one SQLite connection and turns the rows into JSON objects keyed by column name.
 * Execute finds or prepares a statement by its text, binds the JSON values by position, steps to
 * the end and collects the rows; the header's Rows, First and Run all pass through it. Prepared
 * statements stay cached until the destructor finalizes them. A failed prepare, step or script
 * throws std::runtime_error with SQLite's own message.
 */
#include "stand_ins/game_server/Database.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

namespace StandIns {
namespace {

// SQLite keeps only the message of the latest call on a connection, so this has to run before
// another call replaces it.
[[noreturn]] void Fail(sqlite3* connection, std::string_view what) {
    throw std::runtime_error(fmt::format("game server data: {}: {}", what, sqlite3_errmsg(connection)));
}

void Bind(sqlite3_stmt* statement, int index, const Json& value) {
    if (value.is_string()) {
        const auto& text = value.get_ref<const std::string&>();
        // SQLITE_TRANSIENT makes SQLite take its own copy. The dumped text further down needs
        // that, since it is gone before the statement is stepped.
        sqlite3_bind_text64(statement, index, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    } else if (value.is_boolean() || value.is_number_integer()) {
        sqlite3_bind_int64(statement, index, value.is_boolean() ? value.get<bool>() : value.get<int64_t>());
    } else if (!value.is_null()) {
        std::string text = value.dump();
        sqlite3_bind_text64(statement, index, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    }
}

Json Column(sqlite3_stmt* statement, int index) {
    // Only a plain table column has a declared type. For an expression such as COUNT(*) SQLite
    // gives null here, and the value comes back as an ordinary number or text.
    const char* declared = sqlite3_column_decltype(statement, index);
    std::string_view type = declared ? declared : "";
    switch (sqlite3_column_type(statement, index)) {
        case SQLITE_NULL:
            return Json();
        case SQLITE_INTEGER: {
            int64_t value = sqlite3_column_int64(statement, index);
            return type == "BOOL" ? Json(value != 0) : Json(value);
        }
        case SQLITE_FLOAT:
            return sqlite3_column_double(statement, index);
        default: {
            std::string text(reinterpret_cast<const char*>(sqlite3_column_text(statement, index)),
                             static_cast<size_t>(sqlite3_column_bytes(statement, index)));
            return type == "JSON" ? Json::parse(text) : Json(std::move(text));
        }
    }
}

}  // namespace

Database::Database(const std::string& file) {
    if (!file.empty()) {
        // The file holds the key that signs sessions: only its owner may read it.
        int made = ::open(file.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
        // The descriptor served only to create the file with its mode before SQLite opens it. A
        // failure isn't reported here.
        if (made >= 0) ::close(made);
    }
    if (sqlite3_open(file.empty() ? ":memory:" : file.c_str(), &connection_) != SQLITE_OK) {
        // SQLite usually hands back a connection even when opening fails. The message belongs to
        // it, so it is copied before the close.
        std::string reason = sqlite3_errmsg(connection_);
        sqlite3_close(connection_);
        throw std::runtime_error(fmt::format("game server data: cannot open {}: {}", file, reason));
    }
    try {
        Script(
            "PRAGMA foreign_keys = ON; PRAGMA journal_mode = WAL; PRAGMA synchronous = OFF; "
            "PRAGMA busy_timeout = 2000;");
    } catch (...) {
        // A constructor that throws gets no destructor call, so the connection has to be closed
        // here.
        sqlite3_close(connection_);
        throw;
    }
}

Database::~Database() {
    // sqlite3_close refuses to close a connection that still has prepared statements, so they go
    // first.
    for (auto& [sql, statement] : statements_) sqlite3_finalize(statement);
    sqlite3_close(connection_);
}

void Database::Script(const char* sql) {
    if (sqlite3_exec(connection_, sql, nullptr, nullptr, nullptr) != SQLITE_OK) Fail(connection_, sql);
}

void Database::Rollback() {
    // Autocommit is off only inside a transaction. Without this test ROLLBACK would fail when none
    // is open, and the throw would leave Transaction's destructor, which ends the program.
    if (sqlite3_get_autocommit(connection_) == 0) Script("ROLLBACK");
}

Json Database::Execute(const std::string& sql, const Json& values) {
    // This refers to the cache entry itself: a new text gets a null entry, which the prepare fills
    // in. After a failed prepare it stays null, so the next call tries again.
    sqlite3_stmt*& statement = statements_[sql];
    if (!statement && sqlite3_prepare_v2(connection_, sql.c_str(), -1, &statement, nullptr) != SQLITE_OK) {
        Fail(connection_, sql);
    }
    // Runs on every way out, exceptions included, so that the cached statement is ready for its
    // next use. Bind skips null values and relies on the cleared bindings to read as NULL.
    struct Reset {
        sqlite3_stmt* statement;
        ~Reset() {
            sqlite3_reset(statement);
            sqlite3_clear_bindings(statement);
        }
    } reset{statement};

    // SQLite counts parameters from 1 and the array counts from 0, so values[0] goes to the first
    // question mark.
    for (size_t i = 0; i < values.size(); ++i) Bind(statement, static_cast<int>(i) + 1, values[i]);
    Json rows = Json::array();
    int status;
    // A statement that yields no rows, such as a plain UPDATE, does its work in the first step and
    // leaves the array empty.
    while ((status = sqlite3_step(statement)) == SQLITE_ROW) {
        Json row = Json::object();
        for (int i = 0; i < sqlite3_column_count(statement); ++i) {
            row[sqlite3_column_name(statement, i)] = Column(statement, i);
        }
        rows.push_back(std::move(row));
    }
    if (status != SQLITE_DONE) Fail(connection_, sql);
    return rows;
}

int Database::Changes() const {
    // SQLite reports the latest finished INSERT, UPDATE or DELETE, so Run has to ask right after
    // its own statement.
    return sqlite3_changes(connection_);
}

}  // namespace StandIns
