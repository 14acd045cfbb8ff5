namespace Streethaul.Sim;

/// <summary>On the player's entity: the truck, or the person who has left it.</summary>
public struct PlayerTag;

/// <summary>The entity stays where the player is.</summary>
public struct PlayerTrackerTag;

/// <summary>The entity stays where another one is, and asks for its own removal when that one is gone.</summary>
public struct EntityTrackerComponent
{
    public Entity LinkedEntity;

    /// <summary>Follow only what the camera sees.</summary>
    public bool TrackOnlyInView;
    public bool HasOffset;

    /// <summary>Metres along the linked entity's axes.</summary>
    public Vector3 Offset;
}
