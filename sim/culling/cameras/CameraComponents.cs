namespace Streethaul.Sim.Culling;

/// <summary>What a camera sees: all zero, and so nothing, until the matrix is first written.</summary>
public struct CameraData
{
    /// <summary>From the world to the picture, with depths from -1 to 1.</summary>
    public Matrix4x4 ViewProjectionMatrix;

    internal static CameraData Of(Camera camera) => new() { ViewProjectionMatrix = camera.ViewMatrix * camera.ProjectionMatrix };
}

/// <summary>The camera for which a cull point stands; null for none.</summary>
public struct CameraDataRef
{
    public Camera? CameraRef;
}
