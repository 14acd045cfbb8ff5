namespace Streethaul.Sim.Culling;

public enum CullMethod
{
    /// <summary>Distance to one cull point.</summary>
    CalculateDistance = 0,

    /// <summary>As <see cref="CalculateDistance"/>, with other distances outside the camera's picture.</summary>
    CameraView = 1,

    /// <summary>Only entities with distances of their own are culled.</summary>
    Custom = 2,

    /// <summary>Distance to the nearest of several cull points.</summary>
    MultiplayerCalculateDistance = 3,
    MultiplayerCameraView = 4,
}

/// <summary>How the simulation is kept to the surroundings of the player. Distances in metres.</summary>
public class CullConfig : AssetRecord
{
    CullRange range = CullRange.Usual, behind = CullRange.Usual;

    /// <summary>Without culling everything counts as visible.</summary>
    public bool hasCull = true;

    /// <summary>Measure distances on the ground only.</summary>
    public bool ignoreY;
    public CullMethod cullMethod = CullMethod.CalculateDistance;

    /// <summary>Whatever is farther away is culled.</summary>
    public float maxDistance { get => range.Max; set => range.Max = value; }

    /// <summary>End of the pre-init band; 0 derives it from the visible distance.</summary>
    public float preinitDistance;
    public float visibleDistance { get => range.Visible; set => range.Visible = value; }

    /// <summary>How much longer a visible entity stays visible: its square is taken off the squared distance.</summary>
    public float threshold = 1;

    // The rest is for the camera methods.

    /// <summary>Size of the square that counts as the picture; 1 is the screen.</summary>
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
