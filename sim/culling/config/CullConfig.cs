namespace Streethaul.Sim.Culling;

public enum CullMethod
{
    /// <summary>Culls by distance to the cull point.</summary>
    CalculateDistance = 0,

    /// <summary>Culls by distance, with other limits for entities outside the camera's view.</summary>
    CameraView = 1,

    /// <summary>Culls only entities that have their own distances.</summary>
    Custom = 2,

    /// <summary>Culls by distance to the nearest of several cull points.</summary>
    MultiplayerCalculateDistance = 3,
    MultiplayerCameraView = 4,
}

/// <summary>The distances at which entities are culled, in metres.</summary>
public class CullConfig : AssetRecord
{
    CullRange range = CullRange.Usual, behind = CullRange.Usual;

    /// <summary>Whether entities are culled. If not, all of them count as visible.</summary>
    public bool hasCull = true;

    /// <summary>Whether distances are measured on the ground, without the height.</summary>
    public bool ignoreY;
    public CullMethod cullMethod = CullMethod.CalculateDistance;

    /// <summary>Entities farther away are culled.</summary>
    public float maxDistance { get => range.Max; set => range.Max = value; }

    /// <summary>Entities up to this distance are prepared for being visible. 0 derives it from the visible distance.</summary>
    public float preinitDistance;
    public float visibleDistance { get => range.Visible; set => range.Visible = value; }

    /// <summary>
    /// Keeps entities from flickering at the border: its square is subtracted from the squared distance of visible entities.
    /// </summary>
    public float threshold = 1;

    // The camera methods alone use the settings below.

    /// <summary>Which area counts as in view: 1 is the screen, and 1.2 adds a fifth of the screen on each side.</summary>
    public float viewPortSquareSize = 1.2f;
    public bool overrideBehindCamera;
    public float behindMaxDistance { get => behind.Max; set => behind.Max = value; }
    public float behindPreinitDistance;
    public float behindVisibleDistance { get => behind.Visible; set => behind.Visible = value; }

    public bool HasCull => hasCull;
    public bool IgnoreY => ignoreY;
    public float MaxDistance => maxDistance;
    public float VisibleDistance => visibleDistance;
    public float PreinitDistance => preinitDistance;
    public CullMethod CurrentCullMethod { get => cullMethod; set => cullMethod = value; }
    public float ViewPortSquareSize { get => viewPortSquareSize; set => viewPortSquareSize = value; }
    public bool OverrideBehindCameraDistances { get => overrideBehindCamera; set => overrideBehindCamera = value; }
    public float BehindMaxDistance { get => behindMaxDistance; set => behindMaxDistance = value; }
    public float BehindPreinitDistance { get => behindPreinitDistance; set => behindPreinitDistance = value; }
    public float BehindVisibleDistance { get => behindVisibleDistance; set => behindVisibleDistance = value; }
    public float Threshold { get => threshold; set => threshold = value; }
}
