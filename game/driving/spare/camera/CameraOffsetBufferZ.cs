namespace Streethaul.Driving;

/// <summary>Shifts a camera when <see cref="modifiedTransform"/> gets far to the north or south of <see cref="targetTransform"/>.</summary>
public sealed class CameraOffsetBufferZ : SceneComponent
{
    public Transform? targetTransform, modifiedTransform;
    public CameraRig? cameraOffset;

    public float deadDistanceUpper = 10; // metres to the north at which the camera begins to move
    public float deadDistanceLower = 10; // metres to the south

    /// <summary>The further metres over which the camera's offset grows to the full value.</summary>
    public float bufferDistance;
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
