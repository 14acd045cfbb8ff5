namespace Streethaul.Driving;

/// <summary>Shows the shape of its object's line as an ordinary mesh.</summary>
public sealed class BakeLineRendererMesh : SceneComponent
{
    public void BakeMesh()
    {
        var line = Object.GetOrAdd<LineRenderer>();
        line.Rebuild();
        Object.Add<MeshRenderer>(r =>
        {
            r.Mesh = line.Mesh;
            r.Material = line.Material;
        });
        // The line goes on with a mesh of its own.
        line.Mesh = null;
        line.Rebuild();
    }
}
