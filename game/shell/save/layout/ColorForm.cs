using System.Numerics;

namespace Streethaul.Shell;

/// <summary>Stores a colour as four fields. A colour's fields can't be set one by one, so they are read into a vector first.</summary>
sealed class ColorForm : ValueForm<Color>
{
    static readonly RecordForm<Vector4> fields = new()
    {
        { "r", SaveLayout.Float, (ref v) => ref v.X }, { "g", SaveLayout.Float, (ref v) => ref v.Y },
        { "b", SaveLayout.Float, (ref v) => ref v.Z }, { "a", SaveLayout.Float, (ref v) => ref v.W },
    };

    public override TS_SerializedValue ToData(Color color) => fields.ToData(color.ToVector());

    public override void FromData(ref Color color, TS_SerializedValue data)
    {
        var v = color.ToVector();
        fields.FromData(ref v, data);
        color = new Color(v.X, v.Y, v.Z, v.W);
    }
}
