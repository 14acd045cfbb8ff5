using System.Numerics;
using Streethaul.Entities;

namespace Streethaul.Bench;

/// <summary>Counts the people around the driver, and those who appear or disappear in view.</summary>
sealed class SurroundingsWatch
{
    const float Near = 100, BesideStreet = 8, FarthestGroup = 300; // metres

    readonly int[] people = new int[4], talkers = new int[4];
    readonly List<double> ahead = [];
    Dictionary<Entity, Vector3> drawn = [], next = [];
    bool hasUpdated;

    // How many people are on the next 100 metres of the street.
    public double MedianAhead => Figures.Median(ahead);
    public double FewestAhead => Figures.Percentile(ahead, 10);
    public double MostAhead => Figures.Percentile(ahead, 90);
    public int Appeared { get; private set; }
    public int Disappeared { get; private set; }

    /// <summary>
    /// The share of people who talk, on that side of the driver where it is lowest (ahead, behind, left or right), relative to the share on
    /// all sides.
    /// </summary>
    public double LeastTalk
    {
        get
        {
            var mean = talkers.Sum() / (double)Math.Max(people.Sum(), 1);
            return mean == 0 ? 0 : Enumerable.Range(0, 4).Min(side => talkers[side] / (double)Math.Max(people[side], 1)) / mean;
        }
    }

    /// <summary>Starts another drive. People of the last one don't count as having disappeared.</summary>
    public void Forget() => hasUpdated = false;

    public void Update(List<PersonPose> poses, Vector3 eye, Vector3 forward)
    {
        next.Clear();
        var inStreet = 0;
        foreach (var pose in poses)
        {
            var offset = (pose.Position - eye) with { Y = 0 };
            var along = Vector3.Dot(offset, forward);
            var aside = Vector3.Dot(offset, new Vector3(forward.Z, 0, -forward.X));
            if (along is > 0 and < Near && MathF.Abs(aside) < BesideStreet)
                inStreet++;
            if (offset.Length() < FarthestGroup)
                Count(pose, along, aside);
            if (pose.IsDrawn)
                next[pose.Person] = pose.Position;
            if (hasUpdated && pose.IsDrawn && offset.Length() < Near && !drawn.ContainsKey(pose.Person))
                Appeared++;
        }
        ahead.Add(inStreet);
        foreach (var (person, place) in drawn)
            if (hasUpdated && Vector3.Distance(place, eye) < Near && !next.ContainsKey(person))
                Disappeared++;
        (drawn, next) = (next, drawn);
        hasUpdated = true;
    }

    void Count(PersonPose pose, float along, float aside)
    {
        var side = MathF.Abs(along) > MathF.Abs(aside) ? along > 0 ? 0 : 1 : aside > 0 ? 2 : 3;
        people[side]++;
        if (pose.IsTalking)
            talkers[side]++;
    }
}
