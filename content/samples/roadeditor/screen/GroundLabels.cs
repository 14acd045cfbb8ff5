namespace Streethaul.Content.Samples;

/// <summary>Short texts above positions on the ground. They have to be written again in every frame.</summary>
sealed class GroundLabels
{
    const float Width = 200, Height = 18, TextSize = 13;

    readonly SceneObject root;
    readonly Camera camera;
    readonly List<Label> labels = [];
    int used;

    public GroundLabels(Scene scene, Camera camera)
    {
        this.camera = camera;
        root = scene.Create("Labels");
        root.Add<RectTransform>(static r => r.RootLayer = 1).Fill();
    }

    public void Write(Vector3 place, string text)
    {
        var at = camera.WorldToScreen(place);
        if (at.Z <= 0)
            return;
        if (used == labels.Count)
        {
            labels.Add(root.Text("", TextSize, Anchor.BottomLeft, 0, 0, Width, Height, bold: true, align: Anchor.Middle));
            labels[used].CatchesPointer = false; // the user clicks what lies below
        }
        var label = labels[used++];
        label.Text = text;
        label.Object.SetActive(true);
        label.Rect.AnchoredPosition = new Vector2(at.X, at.Y) / root.Scene.Host.Ui.Scale - new Vector2(Width / 2, Height / 2);
    }

    public void EndFrame()
    {
        for (var i = used; i < labels.Count; i++)
            labels[i].Object.SetActive(false);
        used = 0;
    }
}
