namespace Streethaul.Sim.Roads;

/// <summary>Marks a light post that was made as the mirror image of another one. Both have the same id.</summary>
public sealed class TrafficLightObjectMirror : SceneComponent
{
    public int Id { get; set; }
    public bool Mirrored { get; set; }

    /// <summary>Does nothing if the post already has an id.</summary>
    public void GenerateId() => Id = Id == 0 ? Guid.NewGuid().GetHashCode() : Id;
}
