namespace Streethaul.Sim.Samples;

/// <summary>Steps that the services for getting into cars and out of them share.</summary>
static class Seating
{
    /// <summary>Puts a character on a seat. At first it ducks behind the door.</summary>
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

    /// <summary>Adds the components with which a walking character can sit.</summary>
    public static NpcInCar AddSeatComponents(SceneObject walker)
    {
        walker.Add<NpcInCarAnimator>();
        var npc = walker.Add<NpcInCar>();
        // The same character walks on when it gets out. So it mustn't return to its pool when it leaves the seat.
        npc.AutoDisposeWeapon = false;
        return npc;
    }

    /// <summary>
    /// Removes the components for sitting. This is done at once, because a sitting character ducks when it is disabled, which would hide
    /// the character that gets out.
    /// </summary>
    public static void RemoveSeatComponents(SceneObject seated)
    {
        seated.Get<NpcInCar>()?.DestroyNow();
        seated.Get<NpcInCarAnimator>()?.DestroyNow();
    }

    /// <summary>Disables the character that walked to the car, and keeps it as a child of the seat until it gets out.</summary>
    public static void Hide(CarSlot seat, SceneObject walker)
    {
        // The property also stores the character's parent, to which the character returns later. It mustn't be set again when the
        // seat itself has become the parent.
        if (seat.EnteredSourceNpc != walker)
            seat.EnteredSourceNpc = walker;
        walker.Transform.SetParent(seat.Transform);
        walker.SetActive(false);
    }

    /// <summary>Returns the hidden character to the street. If there is none, a new character is created.</summary>
    public static SceneObject? GetOut(CarSlot seat, INpcFactory npcFactory, string? npcId, Vector3 position, Quaternion rotation)
    {
        if (seat.EnteredSourceNpc is not { IsDestroyed: false } walker)
            return npcFactory.Get(npcId, position, rotation);
        RemoveSeatComponents(walker);
        walker.Transform.Place(position, rotation);
        walker.Transform.SetParent(seat.EnteredSourceNpcParent);
        walker.SetActive(true);
        return walker;
    }
}
