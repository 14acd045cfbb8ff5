using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Letters in the world, in the object's x-y plane, readable when looking along its +z; centred on the object. They know
/// the tags of interface texts.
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

    public string Text
    {
        get => text;
        set
        {
            if (text != value)
            {
                text = value;
                Rewrite();
            }
        }
    }

    /// <summary>Height of a line in metres.</summary>
    public float Size
    {
        get => size;
        set
        {
            if (size != value)
            {
                size = value;
                Rewrite();
            }
        }
    }

    /// <summary>Metres; text that doesn't fit is made smaller. Zero is without limit.</summary>
    public Vector2 Box
    {
        get => box;
        set
        {
            if (box != value)
            {
                box = value;
                Rewrite();
            }
        }
    }

    /// <summary>Metres from the object to the middle of the text.</summary>
    public Vector2 Shift
    {
        get => shift;
        set
        {
            if (shift != value)
            {
                shift = value;
                Rewrite();
            }
        }
    }

    /// <summary>Changing it, as texts do that fade with distance, doesn't build the letters anew.</summary>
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

    void Rewrite()
    {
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
