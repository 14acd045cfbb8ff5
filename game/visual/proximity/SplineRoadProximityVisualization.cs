using System.Numerics;
using Streethaul.Splines;

namespace Streethaul.Visual;

/// <summary>
/// Shows streets with kerbs and markings. Worker threads bend pieces of street along the road's curve, and the results are joined into
/// one mesh. So a finished street is drawn in one call, and its spline and pieces return to their pools.
/// </summary>
public sealed class SplineRoadProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshDisplay display,
    MySplineObjectPool splineDeformationPool, MySplinePool splineHolderPool)
    : MemoryVisualizingProximityProcessor<Road>(processDistanceSquared, objectsProcessedPerFrame)
{
    readonly JoinedMesh joined = new();

    protected override bool Show(Road feature)
    {
        var holder = splineHolderPool.Get();
        holder.splineTransform.Position = feature.featureCenter;
        var points = feature.splinePoints;
        for (var i = 0; i + 2 < points.Count; i += 3)
            holder.spline.AddSegment(new Segment(holder.spline, points[i], points[i + 1], points[i + 2], Space.World));
        holder.spline.RebuildCache();
        CreateDeformation(holder);
        if (holder.deformationObjects.Count > 0)
            Bake(feature, holder);
        else
        {
            AddStraight(feature);
            ShowJoined(feature);
            splineHolderPool.Release(holder);
        }
        return true;
    }

    void CreateDeformation(ProceduralSpline holder)
    {
        float step = display.Configuration.deformationLength;
        var count = SplineDeformationMath.GetDeformationCount(holder.spline.Length, step);
        for (var i = 0; i < count; i++)
        {
            var piece = splineDeformationPool.Get();
            var bent = holder.spline.CreateDeformation(piece, new Vector3(0, 0, (i + 0.5f) * step), Quaternion.Identity);
            bent.SnapSettings = i < count - 1 ? default : new SnapSettings(SnapMode.SPLINE_POINT)
            {
                startSnapDistance = 0, endSnapDistance = step, snapTargetPoint = holder.spline.Length,
            };
            holder.deformationObjects.Add(piece);
        }
    }

    void Bake(Road feature, ProceduralSpline holder)
    {
        feature.ProceduralSplineObject = holder;
        holder.isBaking = true;
        holder.spline.afterJobs += Finish;

        // The street may have been hidden while its pieces were bent.
        void Finish()
        {
            holder.spline.afterJobs -= Finish;
            if (feature.ProceduralSplineObject == holder)
            {
                foreach (var piece in holder.deformationObjects)
                    joined.Add(
                        piece.Get<MeshRenderer>()!.Mesh!,
                        piece.Transform.World * Matrix4x4.CreateTranslation(-feature.featureCenter));
                ShowJoined(feature);
                feature.ProceduralSplineObject = null;
            }
            foreach (var piece in holder.deformationObjects)
                splineDeformationPool.Release(piece);
            splineHolderPool.Release(holder);
        }
    }

    /// <summary>A street that is too short for a piece gets a single one, which is compressed.</summary>
    void AddStraight(Road feature)
    {
        var (start, end) = EndsOf(feature);
        var length = Vector3.Distance(start, end);
        if (display.Configuration.streetMesh is not { } street || length < 0.01f)
            return;
        joined.Add(
            street,
            Matrix4x4.CreateScale(1, 1, length / display.Configuration.deformationLength)
                * Matrix4x4.CreateFromQuaternion(Rotations.Look(end - start))
                * Matrix4x4.CreateTranslation((start + end) / 2 - feature.featureCenter));
    }

    /// <summary>Round ends fill the gap where two streets meet at an angle.</summary>
    void ShowJoined(Road feature)
    {
        if (display.Configuration.streetEndMesh is { } end)
        {
            var (first, last) = EndsOf(feature);
            joined.Add(end, Matrix4x4.CreateTranslation(first - feature.featureCenter));
            joined.Add(end, Matrix4x4.CreateTranslation(last - feature.featureCenter));
        }
        var mesh = display.MeshPool.Get();
        joined.Fill(mesh);
        feature.meshObject = display.Show(mesh, feature.featureCenter);
        display.Configuration.ConfigureStreet(feature.meshObject.meshRenderer);
    }

    /// <summary>The ends of the street's curve. At a junction it ends where the junction's surface begins.</summary>
    static (Vector3 First, Vector3 Last) EndsOf(Road feature) =>
        feature.splinePoints.Count >= 3
            ? (feature.splinePoints[0], feature.splinePoints[^3])
            : (feature.featureWorldPoints[0], feature.featureWorldPoints[^1]);

    protected override bool Hide(Road feature)
    {
        if (feature.meshObject is { } shown)
            display.Return(shown);
        feature.meshObject = null;
        feature.ProceduralSplineObject = null;
        return true;
    }
}
