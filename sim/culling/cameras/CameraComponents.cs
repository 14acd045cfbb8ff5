namespace Streethaul.Sim.Culling;

/// <summary>A camera's view. Until the matrix is first written it is zero, and no entity is in view.</summary>
public struct CameraData
{
    /// <summary>Transforms world positions to clip space, with depths from -1 to 1.</summary>
    public Matrix4x4 ViewProjectionMatrix;

    internal static CameraData Of(Camera camera) => new() { ViewProjectionMatrix = camera.ViewMatrix * camera.ProjectionMatrix };
}

/// <summary>The camera that belongs to a cull point, or null.</summary>
public struct CameraDataRef
{
    public Camera? CameraRef;
}
