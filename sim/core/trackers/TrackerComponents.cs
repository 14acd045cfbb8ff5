namespace Streethaul.Sim;

/// <summary>Marks the player's entity: the vehicle that he drives, or himself on foot.</summary>
public struct PlayerTag;

/// <summary>The entity follows the player.</summary>
public struct PlayerTrackerTag;

/// <summary>The entity follows another one, and is removed when that one is destroyed.</summary>
public struct EntityTrackerComponent
{
    public Entity LinkedEntity;

    /// <summary>Whether the tracker is also removed when the entity that it follows is out of the camera's view.</summary>
    public bool TrackOnlyInView;
    public bool HasOffset;

    /// <summary>In metres, along the linked entity's axes.</summary>
    public Vector3 Offset;
}
