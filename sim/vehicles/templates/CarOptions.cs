namespace Streethaul.Sim.Vehicles;

/// <summary>Gives a vehicle a speed limit to begin with.</summary>
public sealed class SpeedComponentAuthoring : SceneComponent
{
    /// <summary>Kilometres an hour.</summary>
    public float limit = -1;
}

sealed class SpeedComponentAuthoringBaker : Baker<SpeedComponentAuthoring>
{
    protected override void Bake(SpeedComponentAuthoring authored) =>
        AddComponent(GetEntity(), SpeedComponent.SetSpeedLimitByKmh(authored.limit));
}

/// <summary>Lifts a vehicle's body off the road.</summary>
public sealed class VehicleBaseOffsetAuthoring : SceneComponent
{
    /// <summary>Metres.</summary>
    public float BaseOffset;
}

/// <summary>Becomes part of the traffic settings when the template is converted.</summary>
public struct VehicleBaseOffsetComponent
{
    public float Offset;
}

sealed class VehicleBaseOffsetAuthoringBaker : Baker<VehicleBaseOffsetAuthoring>
{
    protected override void Bake(VehicleBaseOffsetAuthoring authored) =>
        AddComponent(GetEntity(), new VehicleBaseOffsetComponent { Offset = authored.BaseOffset });
}
