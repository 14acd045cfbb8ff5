/*
 * Numbers the signal colours from 1, so that a default value means None.
 */
namespace Streethaul.Sim.Roads;

public enum TrafficColor
{
    None = 0,
    Green = 1,
    Red = 2,
    Yellow = 3,
}
