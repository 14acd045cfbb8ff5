namespace Streethaul.Splines.Examples.Traffic;

/// <summary>The cars of a train. At a junction all of them take the same spline as the first one.</summary>
public sealed class Train
{
    /// <summary>Speed in metres per second.</summary>
    public float speed;

    /// <summary>The cars in their order, beginning with the front one.</summary>
    public List<SplineObject> cars = [];

    internal Segment? toSegment, fromSegment;
}

/// <summary>Moves trains along linked splines.</summary>
public sealed class TrainHandler : SceneComponent
{
    public List<Train> trains = [];

    readonly List<Segment> links = [];

    protected override void EachFrame()
    {
        foreach (var train in trains)
            foreach (var car in train.cars)
                Move(train, car);
    }

    void Move(Train train, SplineObject car)
    {
        var previous = car.localSplinePosition;
        car.localSplinePosition.Z += train.speed * Host.Time.Delta;
        links.Clear();
        car.SplineParent!.FindLinkCrossingsNonAlloc(links, car.localSplinePosition, previous, LinkFlags.SKIP_LAST, out var crossed);
        if (links.Count == 0)
            return;
        if (car == train.cars[0])
        {
            train.fromSegment = crossed;
            train.toSegment = Host.Random.Pick(links);
        }
        if (train is { fromSegment: { } from, toSegment: { } to })
            car.MoveToSpline(from, to);
    }
}
