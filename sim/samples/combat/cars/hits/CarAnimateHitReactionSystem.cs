using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Animates the hit meshes of cars that were hit, which makes the cars wobble. Afterwards it shows the cars' usual meshes again.
/// </summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class CarAnimateHitReactionSystem : BeginSimulationSystemBase
{
    Query hitMeshes = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        hitMeshes = Entities.Query().All<AnimateHitReactionTag, CarRelatedHullComponent, CarHitReactionTakenIndex>()
            .All<HitReactionMaterialDataComponent, HitReactionStateComponent, CarShaderDeviationData, CarShaderLerpData>();
        RunsOnlyWith<AnimateHitReactionTag>();
        RunsOnlyWith<CarHitReactProviderSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<CarHitReactionConfigReference>().Config;
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in hitMeshes)
        {
            var phases = chunk.Write<HitReactionMaterialDataComponent>();
            var deviations = chunk.Write<CarShaderDeviationData>();
            var lerps = chunk.Write<CarShaderLerpData>();
            var stretches = chunk.Write<MeshStretch>();
            var states = chunk.Read<HitReactionStateComponent>();
            foreach (var i in chunk)
            {
                deviations[i].Value = new Vector3(config.DivHorizontalRate, config.DivVerticalRate, config.DivHorizontalRate);
                lerps[i].Value = Advance(ref phases[i], config);
                stretches[i].Scale = Vector3.One + deviations[i].Value * lerps[i].Value;
                if (states[i].ActivateTime < now)
                    End(chunk.Entities[i], ref phases[i]);
            }
        }
    }

    /// <summary>How far the car is stretched now. The value grows to its maximum, jumps back to 0, and grows again.</summary>
    float Advance(ref HitReactionMaterialDataComponent phase, CarHitReactionConfig config)
    {
        var step = World.Time.DeltaTime * config.LerpSpeed;
        if (phase.IsForth == 1)
        {
            phase.TValue += step;
            if (phase.TValue >= 1)
                phase.IsForth = 0;
            return config.MaxLerp * phase.TValue;
        }
        phase.TValue -= step;
        if (phase.TValue <= 0)
            phase.IsForth = 1;
        return config.MaxLerp - config.MaxLerp * phase.TValue;
    }

    void End(Entity hitMesh, ref HitReactionMaterialDataComponent phase)
    {
        phase = HitReactionMaterialDataComponent.GetDefault();
        Entities.Singleton<CarHitReactProviderSystem.Singleton>()
            .TakenIndexes.Remove(Entities.Read<CarHitReactionTakenIndex>(hitMesh).TakenIndex);
        GetCommandBuffer().Remove<CarHitReactionTakenIndex>(hitMesh);
        PoolEntityUtils.DestroyEntity(GetCommandBuffer(), hitMesh);

        // The hit mesh is removed later, and would be drawn beside the usual mesh until then.
        Entities.SetEnabled<MeshInstance>(hitMesh, false);

        var car = Entities.Read<HitReactionInitComponent>(hitMesh).VehicleEntity;
        if (Entities.Has<CarHitReactionData>(car))
            Entities.Write<CarHitReactionData>(car).HitMeshEntity = Entity.Null;

        // The usual mesh is shown at once and not by a command, because another hit in this frame has to be able to hide it again.
        var hull = Entities.Read<CarRelatedHullComponent>(hitMesh).HullEntity;
        if (Entities.Has<MeshInstance>(hull))
            Entities.SetEnabled<MeshInstance>(hull, true);
    }
}
