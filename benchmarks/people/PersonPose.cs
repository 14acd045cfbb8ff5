using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Bench;

/// <summary>Somebody on foot as seen from outside, and what he is up to.</summary>
/// <param name="IsCrossing">His way leads over a road.</param>
/// <param name="Lies">Has been knocked down, and isn't on his feet yet.</param>
readonly record struct PersonPose(
    Entity Person,
    Vector3 Position,
    StateComponent State,
    bool IsCrossing,
    bool Lies,
    bool Flees,
    bool IsDrawn)
{
    /// <summary>Should mind kerbs and lights.</summary>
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
            foreach (int i in chunk)
            {
                Entity person = chunk.Entities[i];
                var lies = entities.Has<RagdollComponent>(person) && !entities.IsEnabled<RagdollComponent>(person);
                poses.Add(new PersonPose(person, places[i].Position, states[i],
                    PedestrianCheckTrafficLightUtils.GetCrossingState(entities, destinations[i]) == ActionState.CrossingTheRoad,
                    lies, IsOn<ScaryRunningTag>(entities, person), lies || IsOn<MeshInstance>(entities, person)));
            }
        }
    }

    static bool IsOn<T>(EntityManager entities, Entity person) => entities.Has<T>(person) && entities.IsEnabled<T>(person);
}
