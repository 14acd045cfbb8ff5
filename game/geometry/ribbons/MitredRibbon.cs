/*
 * Turns a list of points into a flat ribbon mesh whose opacity varies along its length. Build
 * filters the points into the shared buffers and has RibbonPath measure them; AddPairs then walks
 * the segments and emits left and right vertices, and WriteTo hands the result to the mesh. The
 * RibbonPath steps must keep their order, because each reads lists that earlier ones filled. All
 * working data lives in the buffers, so two builds must not use the same buffers at once.
 */
using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Builds the mesh of a ribbon: pairs of vertices on the left and right side of the line, and triangles between them.</summary>
readonly struct MitredRibbon(LineMeshBuffers buffers, in LineMeshSettings settings, float uvStartDistance)
{
    /// <summary>No pair is added if it would be nearer than this to the end of a segment, where there is a pair already.</summary>
    const float lineBreakpointEpsilon = 0.001f;

    /// <summary>
    /// An in parameter of a primary constructor can't be used inside methods, so the settings are
    /// copied into a field.
    /// </summary>
    readonly LineMeshSettings settings = settings;
    readonly float halfWidth = settings.width * 0.5f;

    /// <summary>
    /// Returns false and empties the mesh if fewer than two distinct points remain.
    /// </summary>
    public bool Build(Vector3[]? points, int startIndex, int count, Mesh mesh)
    {
        buffers.Clear();
        if (points is not null)
        {
            var from = Math.Max(startIndex, 0);
            // The range is cut to the array: start -2 and count 5 give the points 0 to 2. The sum
            // is a long, so a huge count can't overflow.
            var to = (int)Math.Min((long)startIndex + count, points.Length);
            if (to > from)
                RibbonPath.AddPoints(buffers, points.AsSpan(from, to - from));
        }
        if (buffers.points.Count < 2)
        {
            mesh.Clear();
            return false;
        }
        RibbonPath.LineMeshSegments(buffers);
        RibbonPath.LineMeshCornerStepBacks(buffers, settings, halfWidth);
        RibbonPath.LineMeshFadePoints(buffers, settings);
        RibbonPath.LineMeshBreakpoints(buffers);
        AddPairs();
        // Vertices alternate left and right, so each step of 2 joins one pair to the next with two
        // triangles. Four pairs give three quads, or 18 indices.
        for (var i = 0; i + 3 < buffers.vertices.Count; i += 2)
            buffers.triangles.AddRange(i, i + 2, i + 3, i, i + 3, i + 1);
        WriteTo(mesh);
        return true;
    }

    void AddPairs()
    {
        var breakpoint = 0;
        AddAcross(buffers.points[0], Mitre.LineRight(buffers.directions[0]), 0);
        for (var s = 0; s < buffers.directions.Count; s++)
        {
            var a = buffers.points[s];
            var b = buffers.points[s + 1];
            var right = Mitre.LineRight(buffers.directions[s]);
            var start = buffers.cumulativeDistances[s];
            var end = buffers.cumulativeDistances[s + 1];
            // The breakpoints are sorted, so one index runs on through all segments. Those before
            // the line or at a segment's start are skipped, and those beyond the last point are
            // never reached. With -10, 10, 20 and 40 on a single segment of 30, pairs are added at
            // 10 and 20, between those at the ends.
            for (; breakpoint < buffers.breakpoints.Count && buffers.breakpoints[breakpoint] < end - lineBreakpointEpsilon; breakpoint++)
            {
                var distance = buffers.breakpoints[breakpoint];
                if (distance <= start + lineBreakpointEpsilon)
                    continue;
                AddAcross(Vector3.Lerp(a, b, Math.Clamp((distance - start) / buffers.segmentLengths[s], 0, 1)), right, distance);
            }
            if (s + 1 < buffers.directions.Count)
                LineMeshAddCorner(b, buffers.directions[s], buffers.directions[s + 1], end);
            else
                AddAcross(b, right, end);
        }
    }

    void AddAcross(Vector3 point, Vector3 right, float distance) =>
        LineMeshAddPair(point - right * halfWidth, point + right * halfWidth, distance);

    void LineMeshAddPair(Vector3 left, Vector3 right, float distance)
    {
        var color = settings.color.WithAlpha(settings.color.A * LineMeshFadeAt(distance));
        var u = (distance + uvStartDistance) * settings.uvPerUnit;
        buffers.vertices.Add(left);
        buffers.vertices.Add(right);
        for (var v = 0; v < 2; v++)
        {
            buffers.normals.Add(Vector3.UnitY);
            buffers.colors.Add(color);
            buffers.uvs.Add(new Vector2(u, v));
        }
    }

    /// <summary>
    /// The lowest alpha wins where fades overlap; they aren't multiplied. Without fades the result
    /// is 1.
    /// </summary>
    float LineMeshFadeAt(float distance)
    {
        var alpha = 1f;
        foreach (var fade in buffers.fadePoints)
            alpha = MathF.Min(alpha, fade.AlphaAt(distance));
        return alpha;
    }

    /// <summary>
    /// All pairs of a corner get the same distance, and so the same opacity and u. Without a mitre,
    /// one pair is laid across the averaged right direction, or across rightIn if the average gives
    /// none.
    /// </summary>
    void LineMeshAddCorner(Vector3 point, Vector3 directionIn, Vector3 directionOut, float distance)
    {
        var rightIn = Mitre.LineRight(directionIn);
        var rightOut = Mitre.LineRight(directionOut);
        if (!Mitre.TryGetLineCornerMiter(directionIn, directionOut, halfWidth, settings.maxMiterScale, out var miter))
        {
            var middle = (rightIn + rightOut).Normalized();
            AddAcross(point, middle == Vector3.Zero ? rightIn : middle, distance);
        }
        else if (settings.cornerVertices <= 0)
            LineMeshAddPair(point - miter, point + miter, distance);
        else
        {
            var turnsRight = Vector3.Cross(directionIn, directionOut).Y > 0;
            var side = turnsRight ? -halfWidth : halfWidth;
            var inner = turnsRight ? point + miter : point - miter;
            // The inner vertex stays at the mitre point while the outer one swings from one
            // segment's border to the next. The loop includes both ends of the arc, so 6 corner
            // vertices give 8 pairs, at i / 7.
            for (var i = 0; i <= settings.cornerVertices + 1; i++)
            {
                var outer = point + Vectors.Slerp(rightIn * side, rightOut * side, i / (settings.cornerVertices + 1f));
                if (turnsRight)
                    LineMeshAddPair(outer, inner, distance);
                else
                    LineMeshAddPair(inner, outer, distance);
            }
        }
    }

    void WriteTo(Mesh mesh)
    {
        mesh.Positions = Copy(buffers.vertices, mesh.Positions);
        mesh.Normals = Copy(buffers.normals, mesh.Normals);
        mesh.Colors = Copy(buffers.colors, mesh.Colors);
        mesh.Uv = Copy(buffers.uvs, mesh.Uv);
        mesh.Triangles = Copy(buffers.triangles, mesh.Triangles);
        mesh.SubMeshes = [];
        mesh.Tangents = [];
        mesh.Bones = [];
        mesh.BindPoses = [];
        mesh.BlendShapes = [];
        // Entry 0 is kept; the further UV sets would not match the new vertices.
        Array.Clear(mesh.Uvs, 1, Mesh.MostUvs - 1);
        mesh.RecalculateBounds();
        mesh.Changed();
    }

    /// <summary>If the length is unchanged, copies into the mesh's own array, to save memory.</summary>
    static T[] Copy<T>(List<T> from, T[] to)
    {
        if (to.Length != from.Count)
            return [.. from];
        from.CopyTo(to);
        return to;
    }
}
