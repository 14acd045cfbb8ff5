using System.Collections;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Content;

/// <summary>
/// A person placed by the scene, who stands still, walks among the city's pedestrians, stops for a talk, walks on, and stands still again.
/// </summary>
public sealed class Stroller : SceneComponent
{
    const float StandSeconds = 8, WalkSeconds = 25, TalkSeconds = 6;
    static readonly int gesture = NameHash.Of("Gesture"), movement = NameHash.Of("Movement");

    RuntimeCustomNpc npc = null!;
    PedestrianInteractable interactable = null!;
    Routine? routine;

    public static void Add(Scene scene, Vector3 place, int skin)
    {
        var o = scene.Create(PersonRagdoll.Of(skin)); // a person placed by the scene needs a ragdoll of its own
        o.Add<PedestrianEntityRef>();
        o.Add<PedestrianInteractable>();
        o.Transform.Place(place, Rotations.Yaw(180));
        o.Add<RuntimeCustomNpc>();
        o.Add<Stroller>();
    }

    protected override void FirstFrame()
    {
        npc = Get<RuntimeCustomNpc>()!;
        interactable = Get<PedestrianInteractable>()!;
    }

    /// <summary>When the scene hides him, his routine ends. It begins anew afterwards, because he may stand in the street.</summary>
    protected override void EachFrame()
    {
        if (routine is not { IsDone: false })
            routine = StartRoutine(Behave());
    }

    IEnumerator Behave()
    {
        while (true)
        {
            yield return new WaitSeconds(StandSeconds);
            yield return Walk();
            if (interactable.Activate())
            {
                Gesture(1);
                yield return new WaitSeconds(TalkSeconds);
                Gesture(0);
                interactable.Deactivate();
            }
            yield return Walk();
            npc.DeactivateNpc();
            Gesture(0);
        }
    }

    IEnumerator Walk()
    {
        for (var end = Host.Time.Now + WalkSeconds; Host.Time.Now < end || IsOnBench || Crosses;)
        {
            // At the door of a house, the simulation takes him out of its pedestrians. Then he joins them again at once, and turns round.
            npc.ActivateNpc();
            yield return null;
        }
    }

    bool IsOnBench => Entities.Has<SeatSlotLinkedComponent>(Person);

    /// <summary>If he stood still on a crosswalk, cars would wait for him.</summary>
    bool Crosses => Entities.TryRead(Person, out StateComponent state) && state.IsActionState(ActionState.CrossingTheRoad);

    EntityManager Entities => DefaultWorldHolder.Of(Host).Entities;
    Entity Person => Get<PedestrianEntityRef>()!.RelatedEntity;

    void Gesture(int number)
    {
        var animator = Get<Animator>()!;
        animator.SetInteger(movement, 0);
        animator.SetInteger(gesture, number);
    }
}
