#pragma once

#include "tools/content/BuildContext.h"

namespace content {

// Everything that is heard, from sounds/:
//   *.score          clips (Score.h), played by the instruments of instruments.csv
//   events.csv       which clips an event plays, and which banks it lies in. "Land01=meadow" plays a clip
//                    only while the event's `switch` is so
//   voices.csv       characters and how high they speak. Each says the lines of voices/*.score, as events
//                    Play_{id}_{line} in a bank of its own
//   plain.csv        clips that are loaded by path
// The banks come with the game where it needs them before a download. So do two tables of all events:
// "Asset/Sound/SonqSoundData" with the ids of their names, and "Asset/Sound/EventDuration" with their lengths
// in seconds, -1 for one that loops.
void MakeSounds(BuildContext& context);

}  // namespace content
