// SQLite as this server uses it: a statement with its values in, records out. Values never become part of a
// statement's text. A column declared BOOL or JSON comes back as such, so that a row is already the record
// that goes over the wire.
#pragma once

#include <nlohmann/json.hpp>
#include <string>
#include <unordered_map>

struct sqlite3;
struct sqlite3_stmt;

namespace StandIns {

using Json = nlohmann::ordered_json;

class Database {
public:
    // An empty name keeps the data in memory.
    explicit Database(const std::string& file);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    // Several statements without values.
    void Script(const char* sql);
    // Forgets what the open transaction has done; a full disk may have ended it already.
    void Rollback();
    // Every row, as an array of objects. Values are texts, whole numbers, flags, null or JSON trees.
    template <class... Values>
    Json Rows(const std::string& sql, const Values&... values) {
        return Execute(sql, Json::array({ToValue(values)...}));
    }
    // The first row, or null.
    template <class... Values>
    Json First(const std::string& sql, const Values&... values) {
        Json rows = Rows(sql, values...);
        return rows.empty() ? Json() : std::move(rows[0]);
    }
    // How many rows the statement changed.
    template <class... Values>
    int Run(const std::string& sql, const Values&... values) {
        Rows(sql, values...);
        return Changes();
    }

private:
    template <class T>
    static Json ToValue(const T& value) {
        if constexpr (requires { value.has_value(); }) {
            return value ? Json(*value) : Json();
        } else {
            return Json(value);
        }
    }
    Json Execute(const std::string& sql, const Json& values);
    int Changes() const;

    sqlite3* connection_ = nullptr;
    std::unordered_map<std::string, sqlite3_stmt*> statements_;
};

// What is done while it lives is kept by Commit, and otherwise forgotten.
class Transaction {
public:
    explicit Transaction(Database& database) : database_(database) { database_.Script("BEGIN IMMEDIATE"); }
    ~Transaction() {
        if (!done_) database_.Rollback();
    }
    void Commit() {
        database_.Script("COMMIT");
        done_ = true;
    }

private:
    Database& database_;
    bool done_ = false;
};

}  // namespace StandIns
