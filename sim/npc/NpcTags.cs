namespace Streethaul.Sim.Npc;

/// <summary>Walks planned paths to every target, not only round obstacles.</summary>
public struct PersistNavigationTag;

/// <summary>Moved by a system of the game's own.</summary>
public struct CustomLocomotionTag;

/// <summary>Placed in the scene while it runs.</summary>
public struct CustomRuntimeNpcTag;
