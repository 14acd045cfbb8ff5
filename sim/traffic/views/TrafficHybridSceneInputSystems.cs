/*
 * Driver input reaches the hull in two steps. The first system compares each car's input with the
 * copy in SceneAdapterInputComponent and, if they differ, renews the copy and enables
 * UpdateInputTag. The second runs after it in the same group and hands the input to the hull, so a
 * change can arrive in the frame in which it is noticed.
 */
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Marks cars whose driver's input has changed.</summary>
[CreatedOnRequest]
[RunsIn<SceneSyncGroup>]
public sealed class TrafficHybridSceneEnableInputSystem : EntitySystem
{
    /// <summary>
    /// Applies to throttle and steering and is measured against the stored copy, not against the
    /// last frame, so slow changes add up. If throttle rises by 0.002 a frame from a copy of 0, the
    /// steps 0.002 and 0.004 are skipped and 0.006 is passed on.
    /// </summary>
    const float MinChange = 0.005f;
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<VehicleInputReader, SceneAdapterInputComponent>()
            .Present<UpdateInputTag>()
            .Changed<VehicleInputReader>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in cars)
        {
            var inputs = chunk.Read<VehicleInputReader>();
            var last = chunk.Write<SceneAdapterInputComponent>();
            var updates = chunk.Enabled<UpdateInputTag>();
            foreach (var i in chunk)
            {
                if (IsSame(last[i], inputs[i]))
                    continue;
                last[i].LastThrottle = inputs[i].Throttle;
                last[i].LastSteering = inputs[i].SteeringInput;
                last[i].LastHandbrake = inputs[i].Handbrake;
                updates[i] = true;
            }
        }
    }

    static bool IsSame(in SceneAdapterInputComponent last, in VehicleInputReader input) =>
        MathF.Abs(last.LastThrottle - input.Throttle) < MinChange && MathF.Abs(last.LastSteering - input.SteeringInput) < MinChange
            && last.LastHandbrake == input.Handbrake;
}

/// <summary>Passes the driver's input on to the car's hull.</summary>
[CreatedOnRequest]
[RunsIn<SceneSyncGroup>]
[RunsAfter<TrafficHybridSceneEnableInputSystem>]
public sealed class TrafficHybridSceneInputSystem : HullUpdateSystem<VehicleInputReader, UpdateInputTag>
{
    protected override void Apply(CarEntityAdapter hull, in VehicleInputReader input) => hull.UpdateInput(input);
}
