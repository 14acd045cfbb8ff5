namespace Streethaul.Sim.Npc;

/// <summary>Marks characters that game code controls, not the pedestrian systems.</summary>
public struct NpcTag;

/// <summary>Marks pedestrians who walk planned paths to every target, not only round obstacles.</summary>
public struct PersistNavigationTag;

/// <summary>Marks pedestrians whom game code moves, not the pedestrian systems.</summary>
public struct CustomLocomotionTag;

/// <summary>Marks pedestrians who were spawned for game code to move. Nothing in the simulation reads this tag.</summary>
public struct AgentInitTag;

/// <summary>
/// Belongs to characters that were placed in a scene by hand; see <see cref="RuntimeCustomNpc"/>. Disabled while they walk among the city's
/// pedestrians.
/// </summary>
public struct CustomRuntimeNpcTag;
