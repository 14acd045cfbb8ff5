using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Bench;

/// <summary>Position and activity of a pedestrian.</summary>
/// <param name="IsCrossing">Whether the pedestrian's next node is on the other side of a road.</param>
/// <param name="Lies">Whether the pedestrian was knocked down, and is still on the ground or getting up.</param>
readonly record struct PersonPose(
    Entity Person,
    Vector3 Position,
    StateComponent State,
    bool IsCrossing,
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
                    lies, IsOn<ScaryRunningTag>(entities, person), lies || IsOn<MeshInstance>(entities, person)));
            }
        }
    }

    static bool IsOn<T>(EntityManager entities, Entity person) => entities.Has<T>(person) && entities.IsEnabled<T>(person);
}
