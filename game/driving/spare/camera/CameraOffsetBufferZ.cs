namespace Streethaul.Driving;

/// <summary>Moves a camera back when one object gets far ahead of another in north-south direction.</summary>
public sealed class CameraOffsetBufferZ : SceneComponent
{
    public Transform? targetTransform, modifiedTransform;
    public CameraRig? cameraOffset;

    /// <summary>
    /// Metres by which the object can be ahead northwards (upper) or southwards (lower) before the camera moves, and the further metres
    /// over which the camera's offset grows to its full value.
    /// </summary>
    public float deadDistanceUpper = 10, deadDistanceLower = 10, bufferDistance;
    public float addedZOffset, surplus;

    protected override void Wake()
    {
        if (targetTransform is not null && modifiedTransform is not null && cameraOffset is not null)
            return;
        Enabled = false;
        Log.Error("CameraOfffsetBuffer is missing references");
    }

    protected override void LateFrame()
    {
        var ahead = modifiedTransform!.Position.Z - targetTransform!.Position.Z;
        var beyond = ahead >= 0 ? ahead - deadDistanceUpper : -ahead - deadDistanceLower;
        surplus = Math.Clamp(beyond, 0, bufferDistance);
        cameraOffset!.CameraOffset.Z = bufferDistance > 0 ? addedZOffset * surplus / bufferDistance : 0;
    }
}
