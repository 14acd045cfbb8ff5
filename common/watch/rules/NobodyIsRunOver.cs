namespace Streethaul.Bench;

/// <summary>Nobody is knocked down as long as only the town's own drivers are on the road.</summary>
sealed class NobodyIsRunOver : SightRule
{
    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
            if (one.Lies)
                faults.Add("a person is knocked down", one.Who);
    }
}
