namespace Streethaul.Sim.Npc;

/// <summary>Marks characters that game code controls, not the pedestrian systems.</summary>
public struct NpcTag;

/// <summary>Marks pedestrians who walk planned paths to every target, not only round obstacles.</summary>
public struct PersistNavigationTag;

/// <summary>Marks pedestrians whom game code moves, not the pedestrian systems.</summary>
public struct CustomLocomotionTag;

/// <summary>Marks new pedestrians whom game code will move, until it has taken them over.</summary>
public struct AgentInitTag;

/// <summary>Marks characters that were placed in a scene by hand; see <see cref="RuntimeCustomNpc"/>.</summary>
public struct CustomRuntimeNpcTag;
