using System.Numerics;
using Streethaul.Splines;

namespace Streethaul.Visual;

/// <summary>
/// Streets with kerbs and markings: pieces of street are bent along the road's curve on worker threads. What comes out is
/// joined into one mesh, so that a finished street is one thing to draw and its spline and pieces are free for the next.
/// </summary>
public sealed class SplineRoadProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshPlace place,
    MySplineObjectPool splineDeformationPool, MySplinePool splineHolderPool)
    : MemoryVisualizingProximityProcessor<Road>(processDistanceSquared, objectsProcessedPerFrame)
{
    protected override bool Show(Road feature)
    {
        var holder = splineHolderPool.Get();
        holder.splineTransform.Position = feature.featureCenter;
        var points = feature.splinePoints;
        for (var i = 0; i + 2 < points.Count; i += 3)
            holder.spline.AddSegment(new Segment(holder.spline, points[i], points[i + 1], points[i + 2], Space.World));
        holder.spline.RebuildCache();
        feature.ProceduralSplineObject = holder;
        CreateDeformation(holder);
        if (holder.deformationObjects.Count > 0) Bake(feature, holder);
        return true;
    }

    void CreateDeformation(ProceduralSpline holder)
    {
        float step = place.Configuration.deformationLength;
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
        holder.isBaking = true;
        holder.spline.afterJobs += Finish;

        void Finish()
        {
            holder.spline.afterJobs -= Finish;
            if (feature.IsVisualized && feature.ProceduralSplineObject == holder) Freeze(feature, holder);
            GiveBack(holder);
        }
    }

    void Freeze(Road feature, ProceduralSpline holder)
    {
        var mesh = place.MeshPool.Get();
        JoinedMesh.Fill(mesh, holder.deformationObjects, feature.featureCenter);
        var shown = place.Show(mesh, feature.featureCenter);
        (shown.meshRenderer.Material, shown.meshRenderer.CastsShadow) = (holder.deformationObjects[0].Get<MeshRenderer>()!.Material, false);
        (feature.meshObject, feature.ProceduralSplineObject) = (shown, null);
    }

    void GiveBack(ProceduralSpline holder)
    {
        foreach (var piece in holder.deformationObjects) splineDeformationPool.Release(piece);
        splineHolderPool.Release(holder);
    }

    /// <summary>A street that is still being bent is let go when that is done.</summary>
    protected override bool Hide(Road feature)
    {
        if (feature.meshObject is { } shown) place.Return(shown);
        else if (feature.ProceduralSplineObject is ProceduralSpline { isBaking: false } empty) splineHolderPool.Release(empty);
        (feature.meshObject, feature.ProceduralSplineObject) = (null, null);
        return true;
    }
}
