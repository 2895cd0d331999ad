#pragma once

// The states of MiniGameMachine, for who follows several of them.

#include "jobs/ambulance/ambulance_state.h"
#include "jobs/collector/collector_state.h"
#include "jobs/kitchen/kitchen_state.h"
#include "jobs/police/hunter_state.h"
#include "jobs/taxi/taxi_state.h"
