namespace Streethaul.Features;

/// <summary>
/// A road of the class "motorway". It is wider, has barriers, pavements and lane marks, and objects beside it are spaced differently. City
/// traffic doesn't drive on it.
/// </summary>
public sealed class Motorway : Road
{
    public new static readonly FeatureSlot Slot = FeatureSlot.Of<Motorway>();

    SidePieces? leftBarriersMade, rightBarriersMade, leftPavementsMade, rightPavementsMade, middleLanesMade;

    public Motorway(Line line, float motorwayWidth) : base(line, motorwayWidth)
    {
        splinePoints = [];
        roadWaypointPoints = null;
    }

    public float motorwayWidth => roadWidth;
    private protected override SpawnSpacing SideSpacing => SpawnSpacing.Motorway;

    // ---- computed at the first call ----

    public SidePieces leftBarriers => leftBarriersMade ??= Barriers(isLeft: true);
    public SidePieces rightBarriers => rightBarriersMade ??= Barriers(isLeft: false);
    public SidePieces leftPavements => leftPavementsMade ??= Pavements(isLeft: true);
    public SidePieces rightPavements => rightPavementsMade ??= Pavements(isLeft: false);

    /// <summary>Marks on the centre line.</summary>
    public SidePieces middleLanes => middleLanesMade ??= SidePieces.LaneMarks(this);

    SidePieces Barriers(bool isLeft) => Beside(isLeft, MotorwayConstants.barrierPieceWidth, MotorwayConstants.barrierStartEndWidth,
        MotorwayConstants.barrierStartEndWidth, MotorwayConstants.barrierPerpendicularOffset, facesBack: !isLeft);

    SidePieces Pavements(bool isLeft) =>
        Beside(isLeft, MotorwayConstants.motorwayPavementLength, MotorwayConstants.motorwayPavementStartEndLength,
            MotorwayConstants.motorwayPavementLength, MotorwayConstants.motorwayPavementPerpendicularOffset, facesBack: false);

    /// <summary>Places pieces along one side, except on the first and the last edge, where other roads join.</summary>
    SidePieces Beside(bool isLeft, float length, float capLength, float freeEnd, float outward, bool facesBack)
    {
        var side = isLeft ? leftEdges : rightEdges;
        var hasRoom = (isLeft ? roadLeftSideTotalDistance : roadRightSideTotalDistance) > 2 * freeEnd;
        return SidePieces.Along(side, 1, hasRoom ? Math.Max(side.Count - 2, 0) : 0, length, isLeft ? -outward : outward, facesBack)
            .WithEndPieces((length + capLength) / 2);
    }
}
