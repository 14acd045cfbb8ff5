using System.Numerics;

namespace Streethaul.Engine;

/// <summary>A program of the graphics card, which the renderer finds by its name.</summary>
public sealed record Shader(string Name);

/// <summary>The name of a shader property as a number, which is faster to look up.</summary>
public readonly record struct PropertyId(int Number)
{
    static readonly Dictionary<string, int> numbers = [];

    public static implicit operator PropertyId(string name)
    {
        lock (numbers)
        {
            if (!numbers.TryGetValue(name, out var number))
                numbers[name] = number = numbers.Count + 1;
            return new PropertyId(number);
        }
    }
}

/// <summary>Shader properties by name. Numbers and colours are stored as four floats; textures are stored separately.</summary>
public class PropertyBlock
{
    readonly Dictionary<PropertyId, Vector4> values = [];
    readonly Dictionary<PropertyId, Texture?> textures = [];

    public int Version { get; private set; }
    public IReadOnlyDictionary<PropertyId, Vector4> Values => values;
    public IReadOnlyDictionary<PropertyId, Texture?> Textures => textures;

    public void SetFloat(PropertyId id, float value) => SetVector(id, new Vector4(value, 0, 0, 0));
    public void SetInt(PropertyId id, int value) => SetFloat(id, value);
    public void SetColor(PropertyId id, Color value) => SetVector(id, value.ToVector());

    public void SetVector(PropertyId id, Vector4 value)
    {
        values[id] = value;
        Version++;
    }

    public void SetTexture(PropertyId id, Texture? value)
    {
        textures[id] = value;
        Version++;
    }

    public bool Has(PropertyId id) => values.ContainsKey(id) || textures.ContainsKey(id);
    public float GetFloat(PropertyId id, float otherwise = 0) => values.TryGetValue(id, out var v) ? v.X : otherwise;
    public int GetInt(PropertyId id) => (int)GetFloat(id);
    public Vector4 GetVector(PropertyId id) => values.GetValueOrDefault(id);
    public Texture? GetTexture(PropertyId id) => textures.GetValueOrDefault(id);

    public Color GetColor(PropertyId id)
    {
        var v = GetVector(id);
        return new Color(v.X, v.Y, v.Z, v.W);
    }

    protected void CopyFrom(PropertyBlock other)
    {
        foreach (var (id, value) in other.values)
            values[id] = value;
        foreach (var (id, texture) in other.textures)
            textures[id] = texture;
        Version++;
    }

    public void Clear()
    {
        values.Clear();
        textures.Clear();
        Version++;
    }
}

/// <summary>A shader with its property values. Objects that share mesh and material are drawn together.</summary>
public sealed class Material(Shader shader) : PropertyBlock
{
    public string Name { get; init; } = "";
    public Shader Shader { get; set; } = shader;

    /// <summary>The order of flat layers that lie at the same height: one with a higher value is drawn on top.</summary>
    public int DepthBias { get; init; }
    public bool IsTransparent { get; init; }
    public bool IsDoubleSided { get; init; }

    public Material Copy() => Copy(DepthBias);

    public Material Copy(int depthBias)
    {
        var copy = new Material(Shader)
        {
            Name = Name,
            DepthBias = depthBias,
            IsTransparent = IsTransparent,
            IsDoubleSided = IsDoubleSided
        };
        copy.CopyFrom(this);
        return copy;
    }
}
