namespace Streethaul.Sim.Vehicles;

/// <summary>Gives a vehicle its initial speed limit.</summary>
public sealed class SpeedComponentAuthoring : SceneComponent
{
    /// <summary>Kilometres an hour; 0 or less for no limit.</summary>
    public float limit = -1;
}

sealed class SpeedComponentAuthoringBaker : Baker<SpeedComponentAuthoring>
{
    protected override void Bake(SpeedComponentAuthoring authored) =>
        AddComponent(GetEntity(), SpeedComponent.SetSpeedLimitByKmh(authored.limit));
}

/// <summary>Raises a vehicle's hull above the road.</summary>
public sealed class VehicleBaseOffsetAuthoring : SceneComponent
{
    /// <summary>Metres.</summary>
    public float BaseOffset;
}

sealed class VehicleBaseOffsetAuthoringBaker : Baker<VehicleBaseOffsetAuthoring>
{
    protected override void Bake(VehicleBaseOffsetAuthoring authored) =>
        AddComponent(GetEntity(), new VehicleBaseOffsetComponent { Offset = authored.BaseOffset });
}
