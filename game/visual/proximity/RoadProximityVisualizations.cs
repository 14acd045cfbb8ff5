/*
 * Builds a ribbon for each street from its centre line and its own width, then adds the texture
 * coordinates and normals stored in the feature. The inherited code keeps the result in the
 * feature and later returns it to the pools. Motorways are built the same way, with limits and a
 * display of their own.
 */
using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Shows streets as flat ribbons along their centre lines.</summary>
public class RoadProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshDisplay display)
    : MeshProximityVisualization<Road>(processDistanceSquared, objectsProcessedPerFrame, display)
{
    /// <summary>
    /// Lower than the 0.12 offset of the street names, which therefore lie above the asphalt.
    /// </summary>
    static readonly Vector3 roadYOffset = new(0, 0.03f, 0);

    protected override ProceduralMeshObject? Build(Road feature)
    {
        var mesh = Display.MeshPool.Get();
        Ribbon.Fill(mesh, feature.featureWorldPoints, feature.roadWidth);
        mesh.Uvs[1] = feature.uvs;
        mesh.Normals = feature.normals;
        var shown = Display.Show(mesh, roadYOffset);
        Display.Configuration.ConfigureRoad(shown.meshRenderer);
        return shown;
    }
}

public sealed class MotorwayProximityVisualization(float processDistanceSquared, int objectsProcessedPerFrame, MeshDisplay display)
    : RoadProximityVisualization(processDistanceSquared, objectsProcessedPerFrame, display);
