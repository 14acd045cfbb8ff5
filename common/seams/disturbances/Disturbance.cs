using Streethaul.Entities;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Common;

/// <summary>Something that can be done to a person, a car or the whole town.</summary>
/// <param name="share">How often it is chosen, relative to others.</param>
abstract class Disturbance(string name, int share)
{
    const int Tries = 20;

    public string Name => name;

    /// <summary>Returns false if this can't be done at the moment, for example because there is no suitable person or car.</summary>
    protected abstract bool TryDo(SeamsTown town);

    public static void DoOne(Disturbance[] all, SeamsTown town)
    {
        for (var i = 0; i < Tries; i++)
            if (Pick(all, town.Random).TryOrAddFault(town))
                return;
    }

    /// <summary>
    /// Tries to do this, and returns false if it can't be done. An exception counts as a fault, because the same action would crash a game.
    /// </summary>
    bool TryOrAddFault(SeamsTown town)
    {
        try
        {
            return TryDo(town);
        }
        catch (Exception e)
        {
            town.Faults.Add($"'{Name}' fails: {e.Message}", Entity.Null, e.StackTrace!.Split('\n')[0].Trim());
            return true;
        }
    }

    static Disturbance Pick(Disturbance[] all, Random random)
    {
        var draw = random.Next(all.Sum(static one => one.Share));
        return all.First(one => (draw -= one.Share) < 0);
    }

    int Share => share;
}

/// <summary>Something that can be done to one person.</summary>
/// <param name="canBe">Selects the people to whom it can be done. Null selects all.</param>
sealed class ToPerson(
    string name,
    Action<SeamsTown, Entity> act,
    Func<SeamsTown, Entity, bool>? canBe = null,
    int share = 10) : Disturbance(name, share)
{
    protected override bool TryDo(SeamsTown town)
    {
        var all = town.People.Where(person => canBe?.Invoke(town, person) ?? true).ToArray();
        if (all.Length == 0)
            return false;
        // People who do something special, such as sitting or talking, are chosen more often: they are few, but cause most faults.
        var busy = all.Where(person => IsBusy(town.Entities, person)).ToArray();
        var who = town.Pick(busy.Length > 0 && town.Random.Next(3) > 0 ? busy : all);
        town.History.Add(town.Seconds, Name, who);
        act(town, who);
        return true;
    }

    static bool IsBusy(EntityManager entities, Entity person) =>
        entities.Has<SeatSlotLinkedComponent>(person)
        || entities.Has<WaitQueueLinkedComponent>(person)
        || entities.Has<TalkComponent>(person)
        || entities.Has<IdleTimeComponent>(person)
        || entities.Has<AntistuckDestinationComponent>(person)
        || entities.Has<PathAgentComponent>(person)
        || entities.Has<PedestrianInteractUtils.PedestrianInteractTempInfo>(person)
        || entities.IsEnabled<IdleTag>(person)
        || entities.Has<TemporaryRagdollTag>(person) && entities.IsEnabled<TemporaryRagdollTag>(person);
}

/// <summary>Something that can be done to one car.</summary>
/// <param name="canBe">Selects the cars to which it can be done. Null selects all.</param>
sealed class ToCar(string name, Action<SeamsTown, Entity> act, Func<SeamsTown, Entity, bool>? canBe = null, int share = 10)
    : Disturbance(name, share)
{
    protected override bool TryDo(SeamsTown town)
    {
        var all = town.Cars.Where(car => canBe?.Invoke(town, car) ?? true).ToArray();
        if (all.Length == 0)
            return false;
        var who = town.Pick(all);
        town.History.Add(town.Seconds, Name, who);
        act(town, who);
        return true;
    }
}

/// <summary>Something that can be done to the whole town.</summary>
sealed class ToTown(string name, Action<SeamsTown> act, Func<SeamsTown, bool>? canBe = null, int share = 5) : Disturbance(name, share)
{
    protected override bool TryDo(SeamsTown town)
    {
        if (canBe?.Invoke(town) == false)
            return false;
        town.History.Add(town.Seconds, Name, Entity.Null);
        act(town);
        return true;
    }
}
