using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Everything of one host that can be drawn. Components add themselves to it.</summary>
public sealed class VisibleWorld
{
    internal readonly List<Camera> Cameras = [];
    internal readonly List<CameraRig> Rigs = [];
    internal readonly List<Sun> Suns = [];
    internal readonly List<Particles> Particles = [];
    internal readonly RenderTable Table = new();

    internal readonly WorldLetters Letters = new();

    public readonly DebugLines DebugLines = new();

    /// <summary>The window's size in pixels. The program updates it.</summary>
    public Vector2 WindowSize = new(1280, 720);

    /// <summary>Whether the interface hides the whole scene, for example while loading.</summary>
    public bool IsCovered;

    /// <summary>
    /// Set it when streets have appeared or disappeared near the camera. The lawn beside them is then updated at once, instead of within a
    /// second.
    /// </summary>
    public bool HasNewStreets;

    public static VisibleWorld Of(Host host) => host.ServiceOrNew(static host =>
    {
        var world = new VisibleWorld();
        host.SceneUnloaded += world.DropUnusedBatches;
        return world;
    });

    void DropUnusedBatches(Scene unloaded) => Table.Batches.DropAllUnused();

    public Camera? MainCamera
    {
        get
        {
            for (var i = Cameras.Count - 1; i >= 0; i--)
                if (Cameras[i].Target is null)
                    return Cameras[i];
            return null;
        }
    }

    /// <summary>Whether the box is visible to any camera, including those of mirrors.</summary>
    public bool Sees(Bounds box)
    {
        foreach (var camera in Cameras)
            if (camera.Sees(box))
                return true;
        return false;
    }

    public CameraRig? LiveRig => Rigs.Count > 0 ? Rigs[^1] : null;

    /// <summary>The sun that lights the scene. If there are several active ones, it is the one that was added last.</summary>
    public Sun? Sun
    {
        get
        {
            for (var i = Suns.Count - 1; i >= 0; i--)
                if (Suns[i].Object.IsActiveInHierarchy)
                    return Suns[i];
            return null;
        }
    }
}
