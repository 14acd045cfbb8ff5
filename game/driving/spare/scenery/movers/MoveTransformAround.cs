using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Lets two sliders shift an object from its original position.</summary>
public sealed class MoveTransformAround : SceneComponent
{
    const float ZFactor = 10;

    public Transform moveTransform = null!;

    /// <summary>Metres by which the object is shifted along x when a slider is at its end. Along z it is ten times as far.</summary>
    public float unitsDisplaced = 200;
    Vector3 start, offset;

    protected override void Wake() => start = moveTransform.Position;

    public void MoveShipOnXAxis(float value) => Shift(offset with { X = unitsDisplaced * value });
    public void MoveShipOnZAxis(float value) => Shift(offset with { Z = unitsDisplaced * value * ZFactor });

    void Shift(Vector3 newOffset)
    {
        offset = newOffset;
        moveTransform.Position = start + offset;
    }
}
