using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Everything to draw in one frame, as plain data. The same object is filled again for every frame.</summary>
public sealed class Picture
{
    /// <summary>The matrix and values of every object. Views refer to it by row.</summary>
    public RenderTable Objects = new();

    /// <summary>The rows of the visible objects for all views, sorted by batch.</summary>
    public int[] Rows = [];
    public int RowCount;

    /// <summary>The views for the shadow maps, from near to far.</summary>
    public readonly List<View> Shadows = [];

    /// <summary>The distance at which each shadow map ends.</summary>
    public readonly float[] ShadowEnds = new float[4];

    public readonly GroundPlan Plan = new();

    /// <summary>The cameras' views. Those that draw into textures come first, the window last.</summary>
    public readonly List<View> Views = [];

    /// <summary>
    /// Whether the interface hides the scene, so that there are no views. Even then, <see cref="PictureTaker"/> adds them in some frames.
    /// </summary>
    public bool IsCovered;
    public Light Light;
    public DrawingQuality Quality = DrawingQuality.Of(0);

    public ParticleSprite[] Particles = new ParticleSprite[1024];
    public int ParticleCount;
    public List<LineVertex> Lines = [], Faces = [];
    internal DebugPictures Notes = new();

    /// <summary>Pictures of <see cref="DebugDraw"/>, drawn over the interface.</summary>
    public UiPicture NotesOverUi => Notes.Shown;
    public UiPicture? Ui;
    public Vector2 WindowSize;

    /// <summary>Game time in seconds, for materials that move.</summary>
    public float Seconds;
}
