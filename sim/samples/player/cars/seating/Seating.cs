namespace Streethaul.Sim.Samples;

/// <summary>What all ways of getting into a car and out of it have in common.</summary>
static class Seating
{
    /// <summary>Puts somebody onto a seat, ducked behind the door.</summary>
    public static void Seat(CarSlot seat, INpcInCar npc)
    {
        seat.NpcInCar = npc;
        Place(seat, npc);
    }

    public static void Place(CarSlot seat, INpcInCar npc)
    {
        var transform = npc.Actor.Transform;
        transform.SetParent(seat.Transform);
        transform.LocalPosition = Vector3.Zero;
        transform.Rotation = Quaternion.Identity;
        npc.Initialize(seat);
        npc.SnapHide();
    }

    /// <summary>Lets somebody who walks sit down himself.</summary>
    public static NpcInCar MakeSeated(SceneObject walker)
    {
        walker.Add<NpcInCarAnimator>();
        var npc = walker.Add<NpcInCar>();
        // He lives on when the seat is emptied.
        npc.AutoDisposeWeapon = false;
        return npc;
    }

    /// <summary>At once, since a seated character ducks away when he is switched off, and would hide the one who gets out.</summary>
    public static void MakeWalk(SceneObject seated)
    {
        seated.Get<NpcInCar>()?.DestroyNow();
        seated.Get<NpcInCarAnimator>()?.DestroyNow();
    }

    /// <summary>Whoever walked up waits below the seat, unseen, until he is put back.</summary>
    public static void Hide(CarSlot seat, SceneObject walker)
    {
        // Whoever sits there himself lies below the seat already, and must not be put back there.
        if (seat.EnteredSourceNpc != walker)
            seat.EnteredSourceNpc = walker;
        walker.Transform.SetParent(seat.Transform);
        walker.SetActive(false);
    }

    /// <summary>Puts back who waits below the seat, or makes somebody who steps out.</summary>
    public static SceneObject? StepOut(CarSlot seat, INpcFactory npcFactory, string? npcId, Vector3 position, Quaternion rotation)
    {
        if (seat.EnteredSourceNpc is not { IsDestroyed: false } walker)
            return npcFactory.Get(npcId, position, rotation);
        MakeWalk(walker);
        walker.Transform.Place(position, rotation);
        walker.Transform.SetParent(seat.EnteredSourceNpcParent);
        walker.SetActive(true);
        return walker;
    }
}
