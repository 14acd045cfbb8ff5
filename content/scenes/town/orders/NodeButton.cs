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

        // All signs would show the same word, so the text is hidden.
        var text = place.Text("", 14, Anchor.Middle, 0, 0, Size, Size);
        text.Object.SetActive(false);
        var button = place.Add<WorldButton>(b =>
        {
            b.button = face;
            b.buttonText = text;
        });
        o.Add<WorldInteractView>(v =>
        {
            v.worldButton = button;
            v.worldButtonOffset = Vector3.UnitY;
        });
    });
}
