namespace Streethaul.Sim.Npc;

/// <summary>Draws a rectangle round a vehicle.</summary>
public sealed class BoundingBoxRenderer : BoundingLineRenderer
{
    /// <summary>Distance between the vehicle and the line, in metres.</summary>
    public float boundsOffset = 0.2f;

    protected override void InitInternal(Entity entity)
    {
        var bounds = DefaultWorldHolder.Of(Host).Entities.Read<BoundsComponent>(entity);
        var least = bounds.Center - bounds.Extents - new Vector3(boundsOffset);
        var most = bounds.Center + bounds.Extents + new Vector3(boundsOffset);
        var bottom = bounds.Center.Y - bounds.Extents.Y;
        SetPoints([new(least.X, bottom, most.Z), new(most.X, bottom, most.Z), new(most.X, bottom, least.Z), new(least.X, bottom, least.Z)]);
    }
}
