namespace Streethaul.Content.Samples;

/// <summary>The streets of the network that is being edited, with their paint. Lamps, trees and houses come when one drives.</summary>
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
