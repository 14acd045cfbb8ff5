namespace Streethaul.Sim.Npc;

/// <summary>A character of the game's own, who isn't led as pedestrians are.</summary>
public struct NpcTag;

/// <summary>Walks planned paths to every target, not only round obstacles.</summary>
public struct PersistNavigationTag;

/// <summary>Moved by a system of the game's own.</summary>
public struct CustomLocomotionTag;

/// <summary>Still to be taken over by that system.</summary>
public struct AgentInitTag;

/// <summary>Placed in the scene while it runs.</summary>
public struct CustomRuntimeNpcTag;
