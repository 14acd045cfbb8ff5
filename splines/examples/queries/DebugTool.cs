/*
 * Shows figures about the registered splines, the cached resources and the frame rate as lines of
 * text in a panel. Wake builds the panel once and pairs each label with a function that produces
 * its text. EachFrame feeds the frame rate measurement, handles the keys, and then runs those
 * functions, but only while the panel is shown. While the component is on, it also replaces the
 * host's frame rate settings, and it puts the earlier values back when it is turned off.
 */
using System.Globalization;

namespace Streethaul.Splines.Examples;

/// <summary>A panel with statistics about splines and their objects. Its keys also load the next or previous example.</summary>
public sealed class DebugTool : SceneComponent
{
    /// <summary>Whether the panel is shown. All scenes share this, and the first one sets it.</summary>
    sealed class Shared
    {
        /// <summary>
        /// Once ghasSet is true, Wake leaves gShowDebugInfo alone, so the last choice made with the
        /// Home key outlives a scene change, and a later scene's showDebugInfo has no effect.
        /// </summary>
        public bool gShowDebugInfo, ghasSet;
    }

    const float left = 20, width = 270, height = 25;

    public int maxFps = 240;

    /// <summary>Time between two measurements in seconds.</summary>
    public float fpsUpdateInterval = 0.25f;
    /// <summary>
    /// Read only in Wake, like fpsUpdateInterval. With the defaults, the average covers about 64 *
    /// 0.25 = 16 seconds.
    /// </summary>
    public int fpsCounterSamples = 64;
    public bool showDebugInfo;

    /// <summary>The names of the examples' scenes, in the order in which the keys load them.</summary>
    public IReadOnlyList<string> scenes = [];

    readonly List<(Label Label, Func<string> Text)> lines = [];
    FrameRateMean rate = null!;
    SceneObject panel = null!;
    Shared shared = null!;
    int usualFrameRate;
    bool hadVerticalSync;

    protected override void Wake()
    {
        rate = new FrameRateMean(fpsCounterSamples, fpsUpdateInterval);
        shared = Host.ServiceOrNew<Shared>();
        if (!shared.ghasSet)
        {
            shared.ghasSet = true;
            shared.gShowDebugInfo = showDebugInfo;
        }
        BuildPanel();
    }

    protected override void TurnedOn()
    {
        var settings = GraphicsSettings.Of(Host);
        // Must be read before maxFps overwrites it, because TurnedOff restores this value.
        usualFrameRate = settings.TargetFrameRate;
        settings.TargetFrameRate = maxFps;
        hadVerticalSync = settings.HasVerticalSync;
        settings.HasVerticalSync = false;
    }

    protected override void TurnedOff()
    {
        var settings = GraphicsSettings.Of(Host);
        settings.TargetFrameRate = usualFrameRate;
        settings.HasVerticalSync = hadVerticalSync;
    }

    protected override void EachFrame()
    {
        // Runs before the return below, so the samples stay current while the panel is hidden.
        rate.Advance(Host.Time.UnscaledDelta);
        if (HandleInput.IsHomeKeyDown)
            shared.gShowDebugInfo = !shared.gShowDebugInfo;
        if (HandleInput.IsPageUpKeyDown || Host.Input.WentDown(GamepadButton.RightShoulder))
            LoadNextScene(forward: true);
        if (HandleInput.IsPageDownKeyDown || Host.Input.WentDown(GamepadButton.LeftShoulder))
            LoadNextScene(forward: false);
        panel.SetActive(shared.gShowDebugInfo);
        if (!shared.gShowDebugInfo)
            return;
        foreach (var (label, text) in lines)
            label.Text = text();
    }

    /// <summary>
    /// IndexOf gives -1 for a scene that isn't listed. Such a scene is treated as the first one, in
    /// the heading and by the keys.
    /// </summary>
    int SceneIndex => Math.Max(scenes.ToList().IndexOf(Object.Scene.Name), 0);

    public void LoadNextScene(bool forward)
    {
        // Going back adds Count - 1 instead of subtracting 1, because % would keep a negative
        // sign. With 3 scenes, back from 0 is (0 + 2) % 3 = 2, and forward from 2 is 3 % 3 = 0.
        // The check also prevents a division by zero.
        if (scenes.Count > 0)
            Host.StartLoad(scenes[(SceneIndex + (forward ? 1 : scenes.Count - 1)) % scenes.Count]);
    }

    void BuildPanel()
    {
        panel = Object.Scene.Create("Spline figures");
        panel.Add<RectTransform>(r => r.RootLayer = 10).Place(Anchor.TopLeft, 10, 10, 288, 306);
        panel.Add<Image>(i =>
        {
            i.Color = new Color(0.09f, 0.12f, 0.17f, 0.9f);
            i.CatchesPointer = false;
        });
        panel.SetActive(shared.gShowDebugInfo);
        Write(18, () => $"<b>{Object.Scene.Name} {SceneIndex + 1}</b>");
        Write(54, () => string.Create(CultureInfo.InvariantCulture, $"FPS: {rate.AverageFps:F1}"));
        Write(
            72,
            () => string.Create(CultureInfo.InvariantCulture, $"Total splines length: {HandleRegistry.GetTotalLengthOfAllSplines()}"));
        Write(108, () => "<b>Registry:</b>");
        Write(126, () => $"Splines: {HandleRegistry.GetSplinesUnsafe.Count}");
        Write(144, () => $"Spline Objects: {Sum(s => s.AllSplineObjectCount)}");
        Write(162, () => $"Spline Objects root: {Sum(s => s.RootSplineObjectCount)}");
        Write(180, () => $"Spline Connectors: {HandleRegistry.GetSplineConnectorsUnsafe.Count}");
        Write(198, () => $"Spline Instances: {Sum(s => s.InstanceCount)}");
        Write(216, () => $"Rendered instances: {Sum(s => s.InstanceCount - s.NoneRenderedInstanceCount)}");
        Write(252, () => "<b>Cached resources:</b>");
        Write(270, () => $"Instance meshes: {HandleCachedResources.GetInstanceMeshCount()}");
        Write(288, () => $"Origin vertices: {HandleCachedResources.GetOriginMeshVerticesCount()}");
    }

    static int Sum(Func<Spline, int> count) => HandleRegistry.GetSplinesUnsafe.Sum(count);

    /// <param name="y">Distance from the top of the window.</param>
    void Write(float y, Func<string> text)
    {
        var line = Object.Scene.Create("Line", panel);
        // The panel itself starts at 10, 10, so 10 is subtracted to get distances within it: y =
        // 288 becomes 278, and with a height of 25 the line ends at 303 of the panel's 306.
        line.Add<RectTransform>().Place(Anchor.TopLeft, left - 10, y - 10, width, height);
        lines.Add((line.Add<Label>(l =>
        {
            l.FontSize = 16;
            l.Color = Color.White;
            l.Align = Anchor.TopLeft;
        }), text));
    }
}
