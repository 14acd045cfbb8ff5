using Streethaul.Sim.Samples.Demos.CustomRoads;
using Streethaul.Splines;

namespace Streethaul.Content.Samples;

/// <summary>Three roads along splines that meet, and the lanes that were generated for them. No cars drive there.</summary>
static class HandMadeRoads
{
    const float LaneWidth = 3.5f, GapInMiddle = 14;

    public static void Add(Scene scene, Vector3 middle)
    {
        var root = scene.Create("Roads along splines");
        List<Spline> splines = [];
        for (var i = 0; i < 3; i++)
        {
            var away = Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(20 + i * 120));
            splines.Add(AddRoad(
                root,
                [
                    middle + away * GapInMiddle,
                    middle + away * 45 + away.RightOnGround() * 8,
                    middle + away * 80 - away.RightOnGround() * 10,
                ]));
        }
        var junction = scene.Create("Crossing", root).Add<IntersectionRoad>(r =>
        {
            r.sceneContainers = splines;
            r.creatorTemplate = TownPieces.Template;
            r.laneWidth = LaneWidth;
            r.laneCount = 1;
        });
        root.Add<ShowsLanes>(l => l.Junction = junction);
    }

    static Spline AddRoad(SceneObject root, Vector3[] course)
    {
        var o = root.Scene.Create("Road", root);
        var spline = o.Add<Spline>();
        for (var i = 0; i < course.Length; i++)
        {
            var handle = (course[Math.Min(i + 1, course.Length - 1)] - course[Math.Max(i - 1, 0)]) / 6;
            spline.AddSegment(new Segment(spline, course[i], course[i] + handle, course[i] - handle, Space.World));
        }
        spline.RebuildCache();
        o.Add<SplineRoad>(r =>
        {
            r.laneWidth = LaneWidth;
            r.laneCount = 1;
            r.waypointInterval = 2;
        });
        return spline;
    }

    /// <summary>Generates all lanes and draws them. The colour of a lane shows at which end of its road or junction it begins.</summary>
    sealed class ShowsLanes : SceneComponent
    {
        static readonly Color[] colors = [Color.Hex("#FFC646"), Color.Hex("#3D8BFF"), Color.Hex("#F0609E")];

        public IntersectionRoad Junction = null!;

        protected override void FirstFrame()
        {
            RoadBase[] roads = [.. Object.GetInChildren<RoadBase>()];
            foreach (var road in roads)
            {
                road.GenerateWaypoints();
                for (var end = 0; end < road.nodes.Count; end++)
                    foreach (var lane in road.nodes[end].Paths)
                        Draw(lane, colors[end]);
            }
            var asphalt = new MeshBuilder();
            RoadShape.Add(
                asphalt,
                new RoadSurface(
                    roads.SelectMany(road => road.nodes).SelectMany(end => end.Paths).Select(lane => lane.Waypoints),
                    LaneWidth));
            TownGround.Show(Object, "Surface", asphalt, CityMaterials.Street);
        }

        void Draw(PathData lane, Color color) => Object.Scene.Create("Lane", Object).Add<LineRenderer>(l =>
        {
            l.Material = CityMaterials.JobRing;
            l.CastsShadow = false;
            l.Color = color;
            l.Width = 0.5f;
            l.Points = [.. lane.Waypoints.Select(static point => point + new Vector3(0, 0.1f, 0))];
        }).Rebuild();
    }
}
