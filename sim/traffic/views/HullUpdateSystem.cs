using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Tells the hulls of cars what is new about their entities.</summary>
/// <typeparam name="TState">What the hull wants to know.</typeparam>
/// <typeparam name="TIsNew">Whoever has changed it enables this tag. It is disabled here.</typeparam>
public abstract class HullUpdateSystem<TState, TIsNew> : EntitySystem
{
    Query cars = null!;

    protected abstract void Tell(CarEntityAdapter hull, in TState state);

    protected override void OnCreate() => RunsOnlyWith(cars = Entities.Query().All<CarEntityAdapterRef, TState, TIsNew>());

    protected override void OnUpdate()
    {
        foreach (var chunk in cars)
        {
            var hulls = chunk.Read<CarEntityAdapterRef>();
            var states = chunk.Read<TState>();
            var isNew = chunk.Enabled<TIsNew>();
            foreach (int i in chunk)
            {
                isNew[i] = false;
                if (hulls[i].GetValue() is { } hull)
                    Tell(hull, states[i]);
            }
        }
    }
}
