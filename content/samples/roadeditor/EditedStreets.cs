namespace Streethaul.Content.Samples;

/// <summary>Draws the streets of the edited network, with their paint. Lamps, trees and houses are added only for driving.</summary>
sealed class EditedStreets(EditedNetwork network)
{
    SceneObject? drawn;

    public void Draw()
    {
        drawn?.DestroyNow();
        var root = network.Placer.Object;
        drawn = root.Scene.Create("Streets", root);
        if (network.Paths.Any())
            new TownDrawing(drawn, network.Roads, [], []).DrawStreets();
        VisibleWorld.Of(root.Scene.Host).HasNewStreets = true;
    }
}
