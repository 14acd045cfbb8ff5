using Streethaul.Entities;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Bench;

/// <summary>Something that happens to somebody in a town, or to all of it.</summary>
/// <param name="share">How often it comes, against others.</param>
abstract class Disturbance(string name, int share)
{
    const int Tries = 20;

    public string Name => name;

    /// <summary>False if there is nobody for it.</summary>
    protected abstract bool TryDo(SeamsTown town);

    public static void DoOne(Disturbance[] all, SeamsTown town)
    {
        for (var i = 0; i < Tries; i++)
            if (Pick(all, town.Dice).TryOrTell(town))
                return;
    }

    /// <summary>A game that does such a thing would end here.</summary>
    bool TryOrTell(SeamsTown town)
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

    static Disturbance Pick(Disturbance[] all, Random dice)
    {
        var draw = dice.Next(all.Sum(static one => one.Share));
        return all.First(one => (draw -= one.Share) < 0);
    }

    int Share => share;
}

/// <summary>Happens to one person.</summary>
/// <param name="canBe">To whom it can happen; to everybody unless told.</param>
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
        // Most faults come to those who sit, queue or talk, and only few do.
        var busy = all.Where(person => IsBusy(town.Entities, person)).ToArray();
        var who = town.Pick(busy.Length > 0 && town.Dice.Next(3) > 0 ? busy : all);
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

/// <summary>Happens to one car.</summary>
/// <param name="canBe">To which it can happen; to all unless told.</param>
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

/// <summary>Happens to the town as a whole.</summary>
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
