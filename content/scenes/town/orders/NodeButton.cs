using Streethaul.Sim.Hybrid;

namespace Streethaul.Content;

/// <summary>A small sign over a node to which a pedestrian can be sent.</summary>
static class NodeButton
{
    const float Size = 26;

    public static readonly Template Template = new("Node", o =>
    {
        o.Add<RectTransform>().Fill();
        var place = o.Box("Place", Anchor.Middle, 0, 0, Size, Size);
        var face = place.IconButton("Face", Icons.Marker, Anchor.Middle, 0, 0, Size, Size);
        face.IsNavigable = false;
        WorldSign.Add(o, place, face, Size);
    });
}
