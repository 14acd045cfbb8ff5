namespace Streethaul.Content;

/// <summary>Makes a still mesh of a person in one pose of a clip.</summary>
static class PosedFigure
{
    public static Mesh At(Figure figure, SkeletonPose pose)
    {
        var skeleton = figure.Skeleton;
        var places = new Matrix4x4[skeleton.Count];
        skeleton.Place(pose, places);
        var mesh = new Mesh { Name = figure.Name, Colors = figure.Mesh.Colors, Triangles = figure.Mesh.Triangles };
        mesh.Positions = [.. figure.Mesh.Positions.Select((p, i) =>
            Vector3.Transform(p - skeleton.Bones[figure.Mesh.Bones[i]].RestPosition, places[figure.Mesh.Bones[i]]))];
        mesh.RecalculateBounds();
        mesh.Changed();
        return mesh;
    }
}
