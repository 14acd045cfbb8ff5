using System.Collections;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Content;

/// <summary>
/// Somebody whom the scene has placed. He stands, joins the city's people, is stopped for a talk on his way, walks on, and stands again.
/// </summary>
public sealed class Stroller : SceneComponent
{
    const float Stands = 8, Walks = 25, Talks = 6; // seconds
    static readonly int gesture = NameHash.Of("Gesture"), movement = NameHash.Of("Movement");

    RuntimeCustomNpc npc = null!;
    PedestrianInteractable interactable = null!;

    public static void Add(Scene scene, Vector3 place, int skin)
    {
        var o = scene.Create(PersonRagdoll.Of(skin)); // nobody else falls in his place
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
        StartRoutine(Live());
    }

    IEnumerator Live()
    {
        while (true)
        {
            yield return new WaitSeconds(Stands);
            npc.ActivateNpc();
            yield return new WaitSeconds(Walks);
            while (IsOnBench)
                yield return null;
            if (interactable.Activate())
            {
                Gesture(1);
                yield return new WaitSeconds(Talks);
                Gesture(0);
                interactable.Deactivate();
            }
            yield return new WaitSeconds(Walks);
            while (IsOnBench)
                yield return null;
            npc.DeactivateNpc();
            Gesture(0);
        }
    }

    bool IsOnBench => DefaultWorldHolder.Of(Host).Entities.Has<SeatSlotLinkedComponent>(Get<PedestrianEntityRef>()!.RelatedEntity);

    void Gesture(int number)
    {
        var animator = Get<Animator>()!;
        animator.SetInteger(movement, 0);
        animator.SetInteger(gesture, number);
    }
}
