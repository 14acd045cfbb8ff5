using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Predicts, metre by metre, the ground that truck and trailer will cover while the truck
/// follows its line. In a bend the truck's front swings out, and the trailer cuts the corner.
/// </summary>
/// <param name="tightest">Largest curvature in 1/m that the steering allows.</param>
sealed class TruckCourse(Body truck, float tightest)
{
    public const float Step = 1; // metres between two predicted places

    /// <summary>Metres from the kingpin to the trailer's axles.</summary>
    public const float TrailerLength = 7.75f;

    /// <summary>
    /// Metres by which a gap has to shrink before the truck minds it. Otherwise the truck could never drive on past a vehicle that is
    /// already right beside it.
    /// </summary>
    const float MinApproach = 0.03f;

    readonly Bounds box = VehicleBox.Of(truck);
    readonly List<GroundBox> boxes = [], trailerBoxes = [];

    public float Length => (boxes.Count - 1) * Step;

    /// <summary>Metres from the axle that follows the line to the truck's front.</summary>
    public float ToFront { get; private set; }

    /// <summary>The ground that the truck will cover after this many metres.</summary>
    public GroundBox this[float metres] => boxes[Math.Clamp((int)(metres / Step), 0, boxes.Count - 1)];

    /// <summary>The ground that the trailer will cover, metre by metre. Empty if there is no trailer.</summary>
    public IReadOnlyList<GroundBox> OfTrailer => trailerBoxes;

    /// <param name="rearAxle">The point of the truck that follows the line.</param>
    /// <param name="sideOffset">Metres to the right of the line at which the truck drives.</param>
    public void Predict(DrivingLine line, int index, Vector3 rearAxle, float speed, float metres, float sideOffset)
    {
        boxes.Clear();
        trailerBoxes.Clear();
        var forward = truck.Transform.Forward.OnGround().Normalized();
        var axle = rearAxle.OnGround();
        var toMiddle = Vector3.Dot(truck.Transform.ToWorld(box.Center) - rearAxle, forward);
        ToFront = toMiddle + box.Size.Z / 2;
        var trailer = truck.Partners is [var towed, ..] ? GroundBox.Of(towed) : default;
        var toKingpin = trailer == default ? 0 : Vector3.Dot(truck.Partners[0].Position - rearAxle, forward);
        var kingpinToMiddle = trailer == default ? 0 : Vector3.Dot(trailer.Middle - truck.Partners[0].Position, trailer.Forward);
        for (var driven = 0f; ; driven += Step)
        {
            boxes.Add(new(axle + forward * toMiddle, forward, box.Size.Z / 2, box.Size.X / 2));
            if (trailer != default)
                trailerBoxes.Add(trailer);
            if (driven >= metres)
                return;
            while (Distance(line, index + 1, axle) < Distance(line, index, axle) && (line.IsLoop || index < line.Count - 1))
                index++;
            var target = line.Beside(index + LineSteering.PointsAhead(SpeedIn(line, index, speed)), sideOffset);
            var curve = LineSteering.CurveTo(target - axle, forward);
            forward = Vector3.Transform(
                forward,
                Quaternion.CreateFromAxisAngle(Vector3.UnitY, Math.Clamp(curve, -tightest, tightest) * Step));
            axle += forward * Step;
            if (trailer != default)
                trailer = Tow(trailer, axle + forward * toKingpin, kingpinToMiddle);
        }
    }

    /// <summary>Metres that truck and trailer can drive before they touch an obstacle that stays where it is.</summary>
    /// <param name="beside">Metres that must stay free beside the obstacle.</param>
    public float DistanceBefore(in GroundBox other, float beside)
    {
        var room = DistanceBefore(other, beside, boxes);
        return trailerBoxes.Count == 0 ? room : MathF.Min(room, DistanceBefore(other, beside, trailerBoxes));
    }

    /// <summary>Whether truck or trailer will pass very close to an obstacle within the next metres.</summary>
    public bool PassesClosely(in GroundBox other, float beside, float metres)
    {
        for (var i = 0; i < Math.Min(metres / Step, boxes.Count); i++)
            if (boxes[i].GapTo(other) < beside || trailerBoxes.Count > 0 && trailerBoxes[i].GapTo(other) < beside)
                return true;
        return false;
    }

    static float DistanceBefore(in GroundBox other, float beside, List<GroundBox> boxes)
    {
        var minGap = MathF.Min(beside, boxes[0].GapTo(other) - MinApproach);
        for (var i = 1; i < boxes.Count; i++)
            if (boxes[i].MayBeWithin(minGap, other) && boxes[i].GapTo(other) < minGap)
                return i * Step;
        return float.PositiveInfinity;
    }

    /// <summary>The autopilot drives slower in bends, and then steers for a nearer point.</summary>
    static float SpeedIn(DrivingLine line, int index, float speed) =>
        MathF.Min(speed, MathF.Sqrt(Autopilot.SidewaysAcceleration / MathF.Max(line.Curvature(index), 1e-4f)));

    static float Distance(DrivingLine line, int index, Vector3 position) => (line[index] - position).OnGround().LengthSquared();

    static GroundBox Tow(GroundBox trailer, Vector3 kingpin, float kingpinToMiddle)
    {
        var axles = trailer.Middle - trailer.Forward * (TrailerLength + kingpinToMiddle);
        var forward = (kingpin - axles).Normalized();
        return trailer with { Middle = kingpin + forward * kingpinToMiddle, Forward = forward };
    }
}
