namespace Streethaul.Sim.Samples;

/// <summary>Applies a changed scale to the crosshair's scene object.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class CrossHairScaleSystem : BeginSimulationSystemBase
{
    Query changed = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        RunsOnlyWith(changed = Entities.Query().All<CrossHairUpdateScaleTag, TransformRef, CrossHairComponent>());
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in changed)
        {
            var crossHairs = chunk.Write<CrossHairComponent>();
            var hasChanged = chunk.Enabled<CrossHairUpdateScaleTag>();
            foreach (var i in chunk)
            {
                if (crossHairs[i].CurrentScale != crossHairs[i].TargetScale)
                {
                    crossHairs[i].CurrentScale = crossHairs[i].TargetScale;
                    if (chunk.Read<TransformRef>()[i].GetValue() is { } transform)
                        transform.LocalScale = new Vector3(crossHairs[i].CurrentScale);
                }
                hasChanged[i] = false;
            }
        }
    }
}
