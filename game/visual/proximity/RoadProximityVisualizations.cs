using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Shows streets as flat ribbons along their centre lines.</summary>
public class RoadProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, FeatureMeshPlace place)
    : MeshProximityVisualization<Road>(processDistanceSquared, objectsProcessedPerFrame, place)
{
    static readonly Vector3 roadYOffset = new(0, 0.03f, 0);

    protected override ProceduralMeshObject? Build(Road feature)
    {
        var mesh = Place.MeshPool.Get();
        Ribbon.Fill(mesh, feature.featureWorldPoints, feature.roadWidth);
        mesh.Uvs[1] = feature.uvs;
        mesh.Normals = feature.normals;
        var shown = Place.Show(mesh, roadYOffset);
        Place.Configuration.ConfigureRoad(shown.meshRenderer);
        return shown;
    }
}

public sealed class MotorwayProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, FeatureMeshPlace place)
    : RoadProximityVisualization(processDistanceSquared, objectsProcessedPerFrame, place);
