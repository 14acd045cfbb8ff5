using System.Numerics;

namespace Streethaul.Engine;

/// <summary>What one frame looks like, as plain data; reused from frame to frame.</summary>
public sealed class Picture
{
    /// <summary>Placement and values of every object; views point into it by row.</summary>
    public RenderTable Objects = new();

    /// <summary>Rows of the visible objects, batch by batch, for all views.</summary>
    public int[] Rows = [];
    public int RowCount;

    /// <summary>The sun's views, nearest part of the scene first; <see cref="ShadowEnds"/> says how far each serves.</summary>
    public readonly List<View> Shadows = [];
    public readonly float[] ShadowEnds = new float[4];

    public readonly GroundPlan Plan = new();

    /// <summary>Textures first, the window last.</summary>
    public readonly List<View> Views = [];

    /// <summary>Nobody would see the scene, so there are no views of it.</summary>
    public bool IsCovered;
    public Light Light;
    public DrawingQuality Quality = DrawingQuality.Of(0);

    public ParticleSprite[] Particles = new ParticleSprite[1024];
    public int ParticleCount;
    public List<LineVertex> Lines = [], Faces = [];
    internal DebugPictures Notes = new();

    /// <summary>Lies over the interface.</summary>
    public UiPicture NotesOverUi => Notes.Shown;
    public UiPicture? Ui;
    public Vector2 WindowSize;

    /// <summary>Game time, for materials that move.</summary>
    public float Seconds;
}
