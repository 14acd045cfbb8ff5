using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Letters in the world, in the object's x-y plane, readable when looking along its +z; centred on the object.</summary>
public class WorldText : Component
{
    string text = "";
    float size = 2;
    Vector2 box;
    Color color = Color.White;

    public string Text { get => text; set { if (text != value) { text = value; Version++; } } }

    /// <summary>Height of a line in metres.</summary>
    public float Size { get => size; set { size = value; Version++; } }

    /// <summary>Metres; text that doesn't fit is made smaller. Zero is without limit.</summary>
    public Vector2 Box { get => box; set { box = value; Version++; } }

    /// <summary>Its alpha fades the text at no cost.</summary>
    public Color Color { get => color; set => color = value; }

    public int Version { get; private set; }
}
