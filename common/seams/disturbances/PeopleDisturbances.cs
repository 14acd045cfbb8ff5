/*
 * Supplies the actions that disturb people and placed characters while a town runs. The entries of
 * All pair an action with a condition, which is tested just before the action and on which the
 * action relies. Hits of all kinds go through Hit, which only queues an event of damage for the
 * simulation. A takeover has two halves, TakeOver and a delayed Return, and the person may fall,
 * return or vanish between them.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Common;

/// <summary>Things that can be done to people.</summary>
static class PeopleDisturbances
{
    /// <summary>
    /// Harmless is the smallest whole amount of damage, for hits that are about the fall and not
    /// the injury.
    /// </summary>
    const int Harmless = 1, Deadly = 99999;
    const int Shot = 7; // the number of a kind of damage that doesn't knock people down
    const float GroupRadius = 8, FrightRadius = 5; // metres
    /// <summary>
    /// Stays well below the 30 seconds after which PeopleAreLed reports a person as still taken
    /// over.
    /// </summary>
    const float LongestTakeover = 15; // seconds

    /// <summary>
    /// The conditions also protect the actions: "placed-walks" and "placed-stops" use the character
    /// without a test for null, because a pattern on Activated fails if there is no character. The
    /// shares are weights, so "hit" with 25 is drawn more than eight times as often as "killed"
    /// with 3.
    /// </summary>
    public static readonly Disturbance[] All =
    [
        new ToPerson("hit", static (town, person) => Throw(town, person, Harmless), share: 25),
        new ToPerson("shot", static (town, person) => Hit(town, person, Harmless, Shot)),
        new ToPerson("killed", static (town, person) => Throw(town, person, Deadly), share: 3),
        new ToPerson("group-hit", HitGroup, share: 3),
        new ToPerson("frightened", Frighten),
        new ToPerson("selected", static (town, person) => town.Orders.Select(person), IsOfCity),
        new ToPerson("sent", static (town, person) => town.Orders.SendPerson(person), IsOfCity, share: 15),
        new ToPerson("called-back", static (town, person) => town.Orders.CallBack(person), IsSent),
        new ToPerson("taken-over", TakeOver, CanBeTakenOver, share: 20),
        new ToPerson("removed", static (town, person) => PoolEntityUtils.DestroyEntity(town.Entities, person), IsOfCity, share: 3),
        new ToPerson("rendering-changed", ChangeRendering, static (town, person) => town.Entities.Has<PreventHybridSkinTagTag>(person)),
        new ToTown(
            "placed-walks",
            static town => PlacedCharacter(town)!.ActivateNpc(),
            static town => PlacedCharacter(town) is { Activated: false }),
        new ToTown(
            "placed-stops",
            static town => PlacedCharacter(town)!.DeactivateNpc(),
            static town => PlacedCharacter(town) is { Activated: true }),
        new ToTown("placed-off", DeactivatePlacedCharacter, static town => PlacedCharacter(town) is not null, share: 2),
    ];

    /// <summary>Whether the person is an ordinary pedestrian: not of the player's squad, and not placed by hand.</summary>
    static bool IsOfCity(SeamsTown town, Entity person) =>
        town.Entities.Has<PooledEventTag>(person) && !town.Entities.Has<CustomRuntimeNpcTag>(person);

    /// <summary>
    /// A person who has been sent carries a PathAgentComponent, and only such people can be called
    /// back.
    /// </summary>
    static bool IsSent(SeamsTown town, Entity person) => town.Entities.Has<PathAgentComponent>(person);

    static void Throw(SeamsTown town, Entity person, int damage)
    {
        var entities = town.Entities;
        // The kind of damage that makes people fall is read from the ragdoll settings of the town.
        // Without these settings nobody is hit.
        if (entities.TryGetSingleton(out RagdollConfigReference falls))
            Hit(town, person, damage, falls.Config.DamageTypeIndex);
    }

    static void Hit(SeamsTown town, Entity person, int damage, int kind)
    {
        // Draws an angle from the full circle, so hits come from all sides. The direction also
        // points slightly upwards: an angle of 0 gives (1, 0.2, 0), which is about (0.98, 0.2, 0)
        // after normalizing. The force varies from 0.7 to just under 1.7.
        var (sin, cos) = MathF.SinCos(town.Random.NextSingle() * MathF.Tau);
        town.Host.EntityWorld!.GetOrCreate<EntityDamageEventConsumerSystem>().CreateConsumerWriter().Add(new DamageHitData
        {
            DamagedEntity = person,
            Damage = damage,
            DamageType = kind,
            ForceMultiplier = 0.7f + town.Random.NextSingle(),
            HitDirection = Vector3.Normalize(new(cos, 0.2f, sin)),
            HitPosition = town.PlaceOf(person),
        });
    }

    static void HitGroup(SeamsTown town, Entity middle)
    {
        var place = town.PlaceOf(middle);
        foreach (var person in town.People)
        {
            // The distance of the person in the middle is 0, so this loop hits that person too and
            // needs no separate call.
            if (Vector3.Distance(town.PlaceOf(person), place) > GroupRadius)
                continue;
            // ToPerson has already written the person in the middle to the history, under the name
            // of the action.
            if (person != middle)
                town.History.Add(town.Seconds, "hit with others", person);
            Throw(town, person, Harmless);
        }
    }

    static void Frighten(SeamsTown town, Entity person) =>
        CustomAreaTriggerCreatorSystem.CreateScaryTriggerStatic(town.PlaceOf(person), FrightRadius);

    /// <summary>
    /// Switches the tag to its opposite, so a second call for the same person undoes the first. The
    /// condition in All ensures that the person has the tag.
    /// </summary>
    static void ChangeRendering(SeamsTown town, Entity person) =>
        town.Entities.SetEnabled<PreventHybridSkinTagTag>(person, !town.Entities.IsEnabled<PreventHybridSkinTagTag>(person));

    static RuntimeCustomNpc? PlacedCharacter(SeamsTown town) => town.Host.FindAll<RuntimeCustomNpc>().FirstOrDefault();

    static void DeactivatePlacedCharacter(SeamsTown town)
    {
        // Keeps the object itself, so that the delayed step activates the same one that was
        // switched off, without searching for the character again.
        var character = PlacedCharacter(town)!.Object;
        character.SetActive(false);
        town.After(1, () => character.SetActive(true));
    }

    /// <summary>
    /// Null in three cases: the person has no reference to a scene object, the reference is empty,
    /// or the object has no PedestrianInteractable.
    /// </summary>
    static PedestrianInteractable? BodyOf(SeamsTown town, Entity person) =>
        town.Entities.TryRead(person, out SceneObjectRef shown) ? shown.GetValue()?.Get<PedestrianInteractable>() : null;

    /// <summary>
    /// People who are already taken over are left out, so that two delayed returns don't overlap
    /// for one person.
    /// </summary>
    static bool CanBeTakenOver(SeamsTown town, Entity person) =>
        IsOfCity(town, person) && !town.IsDown(person) && !PedestrianInteractUtils.IsTaken(person);

    /// <summary>Takes a person over, and returns him some time later if he still exists.</summary>
    static void TakeOver(SeamsTown town, Entity person)
    {
        var body = BodyOf(town, person);
        // A person with a body is taken over through it, and one without directly in the
        // simulation. The second way is used only if there is no body: if Activate returns false,
        // that is a fault and isn't tried differently.
        if (!(body?.Activate() ?? PedestrianInteractUtils.RemoveFromSimulation(person)))
        {
            town.Faults.Add("a person can't be taken over", person);
            return;
        }
        // The body is remembered from the start of the takeover. It may be destroyed before the
        // delay ends, which Return has to consider.
        town.After(town.Random.NextSingle() * LongestTakeover, () => Return(town, person, body));
    }

    /// <summary>
    /// Returns a person to the city. Does nothing if the person doesn't exist any more, or has returned because of a fall.
    /// </summary>
    static void Return(SeamsTown town, Entity person, PedestrianInteractable? body)
    {
        if (!town.Entities.Exists(person) || !PedestrianInteractUtils.IsTaken(person))
            return;
        town.History.Add(town.Seconds, "given back", person);
        // The body is used if it still exists. If there was none, if it has been destroyed, or if
        // Deactivate returns false, the person is restored directly.
        if (body is not { IsDestroyed: false } || !body.Deactivate())
            PedestrianInteractUtils.RestoreToSimulation(person);
        // Tests the result and not the return values, so it covers both ways of returning a
        // person.
        if (PedestrianInteractUtils.IsTaken(person))
            town.Faults.Add("a person can't be returned", person);
    }
}
