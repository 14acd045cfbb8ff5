using Streethaul.Entities;

namespace Streethaul.Common;

/// <summary>Nobody appears or vanishes before the eyes of the onlooker. Only people may do so, where there is a door.</summary>
sealed class NobodyPopsUp : SightRule
{
    Dictionary<Entity, Seen> now = [], before = [];
    bool hasBegun;

    public override void Check(Sight sight, Faults faults)
    {
        now.Clear();
        foreach (var one in sight.All)
            now[one.Who] = one;
        if (hasBegun)
        {
            Compare(now, before, "appears");
            Compare(before, now, "vanishes");
        }
        hasBegun = true;
        (now, before) = (before, now);

        void Compare(Dictionary<Entity, Seen> all, Dictionary<Entity, Seen> others, string what)
        {
            foreach (var one in all.Values)
                if (!others.ContainsKey(one.Who) && sight.Shows(one) && (one.IsCar || !sight.HasDoorAt(one.Place)))
                    faults.Add($"{one.Name} {what} in view", one.Who, $"at {one.Place:0.0}");
        }
    }
}
