namespace Streethaul.Content.Samples;

/// <summary>The editor's panels and buttons.</summary>
sealed class EditorScreen
{
    const float ButtonHeight = 40, LineHeight = 24;
    const float NewsSeconds = 8;
    const int MostMistakes = 8;

    /// <summary>Offset from the middle of the screen, because the right panel is wider than the left one.</summary>
    const float OffsetToMiddle = -30;

    readonly RoadEditor editor;
    readonly ToolPanel tools;
    readonly SettingsPanel settings;
    readonly Button undo;
    readonly Label news;
    readonly KeyHint keys;
    readonly SceneObject? mistakes;
    string shownKeys = "", shownNews = "";
    float newsAge;

    /// <param name="hints">The panel at the lower edge that explains the keys.</param>
    public EditorScreen(Scene scene, RoadEditor editor, EditorView view, SceneObject hints)
    {
        this.editor = editor;
        var root = scene.Create("Screen");
        root.Add<RectTransform>(r => r.RootLayer = 4).Fill();
        tools = new(root, editor);
        settings = new(root, editor);
        keys = hints.Child("Keys")!.Get<KeyHint>()!;
        news = AddNews(root);

        var bar = root.Box("Bar", Anchor.Top, 0, 14, 460, ButtonHeight);
        AddButton(bar, "Drive", 0, () => editor.Drive(view), isMain: true).ShortcutKey = Key.F5;
        undo = AddButton(bar, "Undo", 1, editor.Undo);
        AddButton(bar, "Start over", 2, editor.StartOver);
        this.mistakes = editor.Mistakes.Count > 0 ? AddMistakes(root, editor.Mistakes, view) : null;
    }

    static Button AddButton(SceneObject bar, string text, int place, Action press, bool isMain = false)
    {
        var button = bar.Button(text, text, 0, Anchor.TopLeft, place * 155, 0, 145, ButtonHeight, 18, isMain);
        button.IsNavigable = false;
        button.Clicked += press;
        return button;
    }

    static Label AddNews(SceneObject root)
    {
        var panel = root.Panel("News", Anchor.Bottom, 0, HintPanel.Edge + HintPanel.Height + 6, HintPanel.Width, 28);
        panel.Get<Image>()!.CatchesPointer = false;
        return panel.Filling("Text", 12, 0, 12).Write("", 15, null, false, Anchor.Middle);
    }

    /// <summary>Lists the mistakes. A click on one moves the view there.</summary>
    static SceneObject AddMistakes(SceneObject root, IReadOnlyList<TownMistake> mistakes, EditorView view)
    {
        var count = Math.Min(mistakes.Count, MostMistakes);
        var panel = root.Panel("Mistakes", Anchor.Top, OffsetToMiddle, 62, 620, 44 + count * LineHeight);
        panel.Text("Cars can't drive here yet. Click to see where:", 16, Anchor.TopLeft, 14, 8, 500, 24, Look.Bad, bold: true);
        for (var i = 0; i < count; i++)
        {
            var mistake = mistakes[i];
            panel.Button($"{i}", mistake.Text, 0, Anchor.TopLeft, 8, 36 + i * LineHeight, 604, LineHeight - 2, 12).Clicked += () =>
                view.LookAt(mistake.Place);
        }
        panel.Button("Close", "×", 0, Anchor.TopRight, 8, 8, 26, 24, 16).Clicked += () => panel.SetActive(false);
        return panel;
    }

    void ShowNews()
    {
        newsAge += news.Host.Time.UnscaledDelta;
        if (editor.News != shownNews)
        {
            shownNews = editor.News;
            newsAge = 0;
        }
        if (newsAge > NewsSeconds)
            editor.Say("");
        news.Text = editor.News;
        news.Object.Transform.Parent!.Object.SetActive(editor.News != "");
    }

    public void Refresh()
    {
        tools.Refresh();
        settings.Refresh();
        undo.Interactable = editor.CanUndo;
        if (editor.Mistakes.Count == 0)
            mistakes?.SetActive(false);
        ShowNews();
        if (editor.Tool.Keys != shownKeys)
        {
            shownKeys = editor.Tool.Keys;
            var line = HintPanel.HighlightKeys($"{shownKeys}     Right drag  view     G  lanes     F5  drive");
            keys.Change(line, line);
        }
    }
}
