// Everything a screen is made of. The parts look as the style says; a layout function only places them.
#pragma once

#include "quarrow/toolkit/ui/Buttons.h"
#include "quarrow/toolkit/ui/Controls.h"
#include "quarrow/toolkit/ui/Meters.h"
#include "quarrow/toolkit/ui/Pages.h"
#include "quarrow/toolkit/ui/Panels.h"
#include "quarrow/toolkit/ui/StepsCard.h"
#include "quarrow/toolkit/ui/Texts.h"
