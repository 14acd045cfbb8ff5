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

    public override TS_SerializedValue ToData(Color it) => fields.ToData(it.ToVector());

    public override void FromData(ref Color it, TS_SerializedValue data)
    {
        var v = it.ToVector();
        fields.FromData(ref v, data);
        it = new Color(v.X, v.Y, v.Z, v.W);
    }
}
