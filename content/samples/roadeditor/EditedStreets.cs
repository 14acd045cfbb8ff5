namespace Streethaul.Content.Samples;

/// <summary>Draws the streets of the edited network, with their paint. Lamps, trees and houses are added only for driving.</summary>
sealed class EditedStreets(EditedNetwork network)
{
    SceneObject? drawn;
    string? drawnNetwork;

    /// <param name="text">Describes the network. The streets of the same text needn't be drawn again.</param>
    public void Draw(string? text)
    {
        if (text == drawnNetwork)
            return;
        drawnNetwork = text;
        drawn?.DestroyNow();
        var root = network.Placer.Object;
        drawn = root.Scene.Create("Streets", root);
        if (network.Paths.Any())
            new TownDrawing(drawn, network.Roads, [], []).DrawStreets();
        VisibleWorld.Of(root.Scene.Host).HasNewStreets = true;
    }
}
