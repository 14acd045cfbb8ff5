namespace Streethaul.Sim;

/// <summary>A number with limits, which can be switched off.</summary>
public record struct SliderToggleable(string Label, float Value, bool Enabled, float MinValue, float MaxValue)
{
    public SliderToggleable(float value) : this("", value, 0, 0) { }
    public SliderToggleable(string label, float minValue, float maxValue) : this(label, 0, minValue, maxValue) { }
    public SliderToggleable(string label, float value, float minValue, float maxValue) : this(label, value, false, minValue, maxValue) { }
}

/// <summary>A vector that can be switched off.</summary>
public record struct VectorToggleable(string Label, Vector3 Value, bool Enabled = false)
{
    public VectorToggleable(Vector3 value) : this("", value) { }
    public VectorToggleable(string label) : this(label, Vector3.Zero) { }
}
