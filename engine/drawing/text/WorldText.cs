using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// A text in the 3D world, centred on its object. It lies in the object's x-y plane and is readable when looking along +z. It can contain
/// the same tags as texts of the interface: see <see cref="TextMarkup"/>.
/// </summary>
public class WorldText : MeshRenderer
{
    static readonly PropertyId tint = "_Color";

    string text = "";
    float size = 2;
    Vector2 box, shift;
    Color color = Color.White;
    internal bool IsStale;

    public WorldText()
    {
        CastsShadow = false;
        Properties = new PropertyBlock();
    }

    public string Text { get => text; set => Set(ref text, value); }

    /// <summary>The height of a line in metres.</summary>
    public float Size { get => size; set => Set(ref size, value); }

    /// <summary>The largest width and height in metres. A longer text is made smaller. 0 is no limit.</summary>
    public Vector2 Box { get => box; set => Set(ref box, value); }

    /// <summary>The offset from the object to the middle of the text, in metres.</summary>
    public Vector2 Shift { get => shift; set => Set(ref shift, value); }

    /// <summary>
    /// The text's colour. It can change in every frame, for example to fade with distance, since the letters aren't built again.
    /// </summary>
    public Color Color
    {
        get => color;
        set
        {
            if (color == value)
                return;
            color = value;
            Properties!.SetColor(tint, value);
            Changed();
        }
    }

    /// <summary>Builds the letters again, unless the value is the old one.</summary>
    void Set<T>(ref T setting, T value)
    {
        if (EqualityComparer<T>.Default.Equals(setting, value))
            return;
        setting = value;
        if (Object is not null && !IsStale)
            VisibleWorld.Of(Host).Letters.Add(this);
    }

    protected internal override void Attached()
    {
        base.Attached();
        VisibleWorld.Of(Host).Letters.Add(this);
    }

    protected internal override void Detached()
    {
        base.Detached();
        VisibleWorld.Of(Host).Letters.Remove(this);
        Mesh?.Destroy();
    }
}
