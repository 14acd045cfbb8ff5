using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Passes changed data of cars on to their hulls.</summary>
/// <typeparam name="TState">The data that the hull needs.</typeparam>
/// <typeparam name="TIsNew">A tag that is enabled when the data has changed. It is disabled here.</typeparam>
public abstract class HullUpdateSystem<TState, TIsNew> : EntitySystem
{
    Query cars = null!;

    protected abstract void Apply(CarEntityAdapter hull, in TState state);

    protected override void OnCreate() => RunsOnlyWith(cars = Entities.Query().All<CarEntityAdapterRef, TState, TIsNew>());

    protected override void OnUpdate()
    {
        foreach (var chunk in cars)
        {
            var hulls = chunk.Read<CarEntityAdapterRef>();
            var states = chunk.Read<TState>();
            var isNew = chunk.Enabled<TIsNew>();
            foreach (var i in chunk)
            {
                isNew[i] = false;
                if (hulls[i].GetValue() is { } hull)
                    Apply(hull, states[i]);
            }
        }
    }
}
