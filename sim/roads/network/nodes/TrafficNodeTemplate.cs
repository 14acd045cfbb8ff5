/*
 * Builds a node in order of dependence: first the node itself, then the crosswalk, whose two ends
 * refer back to that node, and last the link between the ends.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Creates complete traffic nodes, with a crosswalk, both its ends, and the box by which other nodes find them.</summary>
public static class TrafficNodeTemplate
{
    static readonly Vector3 boxSize = new(1, 2, 0.5f);

    public static readonly Template Default = new("TrafficNode", o =>
    {
        o.Layer = Layers.TrafficNode;
        o.Add<BoxCollider>(box =>
        {
            box.Size = boxSize;
            // Half the height of 2 puts the centre at y = 1, so the box spans 0 to 2 above the
            // object's origin.
            box.Center = Vector3.UnitY * boxSize.Y / 2;
        });
        var node = o.Add<TrafficNode>();
        node.PathParent = o.Scene.Create("Paths", o).Transform;
        node.TrafficNodeCrosswalk = o.Add<TrafficNodeCrosswalk>(crosswalk =>
        {
            crosswalk.pedestrianNode1 = CreateEnd(node, "PedestrianNode1");
            crosswalk.pedestrianNode2 = CreateEnd(node, "PedestrianNode2");
        });
        node.TrafficNodeCrosswalk.Connect();
        node.Resize();
    });

    static PedestrianNode CreateEnd(TrafficNode node, string name)
    {
        // The template has to contain a PedestrianNode, or the next line fails on null.
        var end = node.Object.Scene.Create(PedestrianNodeUtils.NodeTemplate, node.Object).Get<PedestrianNode>()!;
        end.Object.Name = name;
        end.ConnectedTrafficNode = node;
        return end;
    }
}
