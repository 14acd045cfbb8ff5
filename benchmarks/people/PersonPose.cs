using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Bench;

/// <summary>Position and activity of a pedestrian.</summary>
/// <param name="IsCrossing">Whether the pedestrian's next node is on the other side of a road.</param>
/// <param name="LetsCarPass">Whether the pedestrian stands, and a car drives by right in front of him.</param>
/// <param name="Lies">Whether the pedestrian was knocked down, and is still on the ground or getting up.</param>
readonly record struct PersonPose(
    Entity Person,
    Vector3 Position,
    StateComponent State,
    bool IsCrossing,
    bool LetsCarPass,
    bool Lies,
    bool Flees,
    bool IsDrawn)
{
    /// <summary>Whether the pedestrian has to keep to kerbs and lights.</summary>
    public bool IsFree => !Lies && !Flees;
    public bool IsMoving => !Lies && State.MovementState is MovementState.Walking or MovementState.Running;
    public bool IsTalking => State.ActionState == ActionState.Talking;

    public static void ReadAll(EntityManager entities, Query people, List<PersonPose> poses)
    {
        poses.Clear();
        var cars = entities.TryGetSingleton(out CarHashMapSystem.Singleton found) ? found.CarHashMap : null;
        foreach (var chunk in people)
        {
            var places = chunk.Read<LocalTransform>();
            var states = chunk.Read<StateComponent>();
            var destinations = chunk.Read<DestinationComponent>();
            foreach (var i in chunk)
            {
                var person = chunk.Entities[i];
                var lies = entities.Has<RagdollComponent>(person) && !entities.IsEnabled<RagdollComponent>(person);
                poses.Add(new PersonPose(person, places[i].Position, states[i],
                    PedestrianCheckTrafficLightUtils.GetCrossingState(entities, destinations[i]) == ActionState.CrossingTheRoad,
                    cars is not null
                        && ShownAnimation.MovementOf(entities, person) == MovementState.Idle
                        && CarsInTheWay.IsCarPassing(cars, places[i].Position, destinations[i].Value),
                    lies, IsOn<ScaryRunningTag>(entities, person), lies || IsOn<MeshInstance>(entities, person)));
            }
        }
    }

    static bool IsOn<T>(EntityManager entities, Entity person) => entities.Has<T>(person) && entities.IsEnabled<T>(person);
}
