using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Everything of one host that can be seen; components list themselves here.</summary>
public sealed class VisibleWorld
{
    internal readonly List<Camera> Cameras = [];
    internal readonly List<CameraRig> Rigs = [];
    internal readonly List<Sun> Suns = [];
    internal readonly List<Particles> Particles = [];
    internal readonly RenderTable Table = new();

    internal readonly WorldLetters Letters = new();

    public readonly DebugLines DebugLines = new();

    /// <summary>Pixels; the program sets it from its window.</summary>
    public Vector2 WindowSize = new(1280, 720);

    /// <summary>The interface hides the whole scene, as a loading cover does.</summary>
    public bool IsCovered;

    /// <summary>Set it where streets come or go before the player's eyes, so that the lawn round them follows at once.</summary>
    public bool HasNewStreets;

    public static VisibleWorld Of(Host host)
    {
        if (host.Service<VisibleWorld>() is { } world)
            return world;
        host.SetService(world = new VisibleWorld());
        host.SceneUnloaded += world.LetGoOf;
        return world;
    }

    void LetGoOf(Scene unloaded) => Table.Batches.DropAllUnused();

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

    /// <summary>Whether any camera has it in its picture, a mirror's too.</summary>
    public bool Sees(Bounds box)
    {
        foreach (var camera in Cameras)
            if (camera.Sees(box))
                return true;
        return false;
    }

    public CameraRig? LiveRig => Rigs.Count > 0 ? Rigs[^1] : null;

    /// <summary>The newest active one lights the scene.</summary>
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
