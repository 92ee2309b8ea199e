#pragma once

/// What the perks of this run have changed, for those whom it concerns.
struct PerkStats {
    inline static int MainLargeOvertake = 0;  // what overtaking a long vehicle adds to a combo
};
