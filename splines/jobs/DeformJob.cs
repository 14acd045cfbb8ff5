using System.Numerics;
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

/// <summary>The data of one bent object that the job needs.</summary>
struct DeformedObjectData
{
    public Matrix4x4 ToSpline, NormalToSpline; // from the mesh's local space
    public Matrix4x4 FromSpline, NormalFromSpline; // back to it

    /// <summary>The index after the object's last vertex.</summary>
    public int End;
    public bool IsMirrored, AlignToEnd, SkipTangents;
    public NormalType NormalType;
    public SnapData Snap;

    public void SetMatrix(in Matrix4x4 toSpline)
    {
        ToSpline = toSpline;
        Matrix4x4.Invert(toSpline, out FromSpline);
        NormalToSpline = Matrix4x4.Transpose(FromSpline);
        NormalFromSpline = Matrix4x4.Transpose(toSpline);
    }
}

/// <summary>
/// Bends meshes along a spline. In spline space, z is the distance along the spline, x the distance to its right, and y the height above
/// it.
/// </summary>
sealed class DeformJob(SplineCache cache)
{
    const float neutral = 0.001f;

    // ---- the original mesh before the job, and the bent one after it ----

    public Vector3[] Vertices = [], Normals = [];
    public Vector4[] Tangents = [];

    // ---- what is bent ----

    public DeformedObjectData[] Objects = [];
    public int ObjectCount;
    public bool Loop;

    /// <summary>Bends the vertices from <paramref name="first"/> up to, but not including, <paramref name="last"/>.</summary>
    public void Execute(int first, int last)
    {
        var curve = new CachedCurve(cache, Loop);
        var o = ObjectOf(first);
        for (var i = first; i < last; i++)
        {
            while (i >= Objects[o].End)
                o++;
            Bend(curve, Objects[o], i);
        }
    }

    int ObjectOf(int vertex)
    {
        var low = 0;
        var high = ObjectCount - 1;
        while (low < high)
        {
            var middle = (low + high) / 2;
            if (vertex < Objects[middle].End)
                high = middle;
            else
                low = middle + 1;
        }
        return low;
    }

    void Bend(in CachedCurve curve, in DeformedObjectData o, int i)
    {
        var p = Vector3.Transform(o.IsMirrored ? -Vertices[i] : Vertices[i], o.ToSpline);
        p.Z = o.Snap.Stretch(p.Z);
        var curvePoint = curve.At(p.Z, o.AlignToEnd, RotationMode.FOLLOW_SPLINE);
        var offset = Section(curve, curvePoint, new Vector3(p.X, p.Y, o.AlignToEnd ? curve.Length - p.Z : p.Z), out var effects);
        var twist = curve.TwistAt(curvePoint, o.AlignToEnd);
        var frame = twist.IsIdentity
            ? new Frame(curvePoint.Right, curvePoint.Up, curvePoint.Forward)
            : new Frame(Vector3.Transform(curvePoint.Right, twist), Vector3.Transform(curvePoint.Up, twist), curvePoint.Forward);

        Vertices[i] = Vector3.Transform(curvePoint.Point + frame.Right * offset.X + frame.Up * offset.Y, o.FromSpline);
        if (o.NormalType == NormalType.CYLINDER_BASED)
            Normals[i] = Vector3.Normalize(Vertices[i] - Vector3.Transform(curvePoint.Point, o.FromSpline));
        else if (o.NormalType == NormalType.SPLINE_SPACE)
            Normals[i] = BendNormal(o, Normals[i], frame, effects);
        if (!o.SkipTangents)
            Tangents[i] = BendTangent(o, Tangents[i], Normals[i], frame, effects);
    }

    readonly record struct Frame(Vector3 Right, Vector3 Up, Vector3 Forward)
    {
        public Vector3 Turn(Vector3 v) => Right * v.X + Up * v.Y + Forward * v.Z;
    }

    static Vector3 BendNormal(in DeformedObjectData o, Vector3 normal, in Frame frame, in Matrix4x4? effects)
    {
        normal = Vector3.Normalize(Vector3.TransformNormal(normal, o.NormalToSpline));
        if (effects is { } matrix && Matrix4x4.Invert(matrix, out var inverse))
            normal = Vector3.Normalize(Vector3.TransformNormal(normal, Matrix4x4.Transpose(inverse)));
        return Vector3.Normalize(Vector3.TransformNormal(frame.Turn(normal), o.NormalFromSpline));
    }

    static Vector4 BendTangent(in DeformedObjectData o, Vector4 tangent, Vector3 normal, in Frame frame, in Matrix4x4? effects)
    {
        var along = Vector3.TransformNormal(new Vector3(tangent.X, tangent.Y, tangent.Z), o.ToSpline);
        if (effects is { } matrix)
            along = Vector3.TransformNormal(along, matrix);
        along = Vector3.TransformNormal(frame.Turn(along), o.FromSpline);
        along = Vector3.Normalize(along - normal * Vector3.Dot(normal, along));
        return new Vector4(float.IsFinite(along.X + along.Y + along.Z) ? along : Vector3.UnitX, tangent.W);
    }

    // ---- effects that the segments have on the cross-section ----

    /// <summary>Applies skew, scale and noise to a point of the cross-section, in this order.</summary>
    /// <param name="effects">Null if none of them has an effect. This is usually so, and saves much time.</param>
    static Vector2 Section(in CachedCurve curve, in CurvePoint curvePoint, Vector3 p, out Matrix4x4? effects)
    {
        var offset = new Vector2(p.X, p.Y);
        var skew = curve.SkewAt(curvePoint);
        var scale = curve.ScaleAt(curvePoint);
        var isSkewed = !IsZeroFast(skew, neutral);
        var isScaled = !IsEqualFast(scale, Vector2.One, neutral);
        if (isSkewed)
            offset = CachedCurve.Skew(offset, skew);
        offset *= scale;
        var noiseShare = curve.Noises.IsEmpty ? 1 : curve.NoiseShareAt(curvePoint);
        offset.Y += curve.NoiseHeight(new Vector3(offset, p.Z), noiseShare);
        effects = isSkewed || isScaled || !curve.Noises.IsEmpty
            ? GeEffectsMatrix(curve, skew, new Vector3(offset, p.Z), scale, noiseShare)
            : null;
        return offset;
    }

    /// <summary>A matrix that applies the effects to directions at a point.</summary>
    static Matrix4x4 GeEffectsMatrix(in CachedCurve curve, Vector2 saddleSkew, Vector3 p, Vector2 scale, float noiseModification)
    {
        const float away = 0.01f;
        var slopeX = Slope(curve, p, new Vector3(away, 0, 0), noiseModification);
        var slopeZ = Slope(curve, p, new Vector3(0, 0, away), noiseModification);
        var lift = scale.Y * 2 * saddleSkew.Y * p.X;
        var pull = p.Y / scale.Y * (-2 * saddleSkew.X * CachedCurve.Side(p.X));
        var across = scale.X * (1 + 2 * saddleSkew.Y * p.X * pull);
        return new Matrix4x4(
            across, lift + across * slopeX, 0, 0,
            scale.X * pull, scale.Y + slopeX * scale.X * pull, 0, 0,
            0, slopeZ, 1, 0,
            0, 0, 0, 1);
    }

    static float Slope(in CachedCurve curve, Vector3 p, Vector3 step, float noiseModification) =>
        (curve.NoiseHeight(p + step, noiseModification) - curve.NoiseHeight(p - step, noiseModification)) / (2 * step.Length());
}
