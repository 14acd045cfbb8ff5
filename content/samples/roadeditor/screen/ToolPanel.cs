/*
 * Creates one toggle per tool at the start and lays out the current tool's buttons below them. A
 * toggle that is switched on calls Choose, while Refresh reads the tool back from the editor, so
 * the panel keeps no choice of its own. Refresh replaces the buttons only when their texts change,
 * but updates their colours and whether they can be pressed each time.
 */
namespace Streethaul.Content.Samples;

/// <summary>The panel on the left, with all tools, and the buttons of the selected one below them.</summary>
sealed class ToolPanel
{
    public const float Width = 270;
    const float Inset = 10, Gap = 6, ToolHeight = 34, ButtonHeight = 28;
    /// <summary>
    /// Two columns share the width between the insets: (270 - 20 - 6) / 2 = 122.
    /// </summary>
    const float Column = (Width - 2 * Inset - Gap) / 2;

    readonly RoadEditor editor;
    readonly SceneObject panel, buttons;
    readonly Toggle[] tools;
    readonly List<Button> shown = [];
    /// <summary>
    /// Joined texts of the buttons in shown. Null before the first Refresh, which therefore sets
    /// the panel's height even for a tool without buttons.
    /// </summary>
    string? texts;

    public ToolPanel(SceneObject screen, RoadEditor editor)
    {
        this.editor = editor;
        panel = screen.Panel("Tools", Anchor.TopLeft, 14, 14, Width, 100);
        var group = new ToggleGroup();
        tools = [.. editor.Tools.Select((tool, i) => AddTool(tool, i, group))];
        buttons = panel.Box("Buttons", Anchor.TopLeft, Inset, HeightOf(tools.Length, ToolHeight) + 2 * Inset, Width - 2 * Inset, 0);
    }

    Toggle AddTool(EditorTool tool, int index, ToggleGroup group)
    {
        var toggle = panel.Toggle(
            tool.Name,
            $"{index + 1}  {tool.Name}",
            0,
            Anchor.TopLeft,
            Inset + index % 2 * (Column + Gap),
            Inset + index / 2 * (ToolHeight + Gap),
            Column,
            ToolHeight,
            group,
            size: 16);
        toggle.ShortcutKey = Key.Digit1 + index;
        toggle.IsNavigable = false;
        toggle.Changed += isOn =>
        {
            if (isOn)
                editor.Choose(tool);
        };
        return toggle;
    }

    /// <summary>
    /// Rounds up to whole rows of two and leaves out the gap after the last: 8 tools of height 34
    /// give 4 * 40 - 6 = 154.
    /// </summary>
    static float HeightOf(int count, float height) => (count + 1) / 2 * (height + Gap) - Gap;

    public void Refresh()
    {
        var now = editor.Tool.Buttons;
        if (string.Join('|', now.Select(static button => button.Text)) is var all && all != texts)
        {
            texts = all;
            AddButtons(now);
        }
        // Changed would call Choose again, so the toggles are set without it.
        for (var i = 0; i < tools.Length; i++)
            tools[i].SetWithoutEvent(editor.Tools[i] == editor.Tool);
        for (var i = 0; i < now.Count; i++)
        {
            shown[i].Interactable = now[i].CanPress?.Invoke() ?? true;
            Paint(shown[i], now[i].IsOn?.Invoke() ?? false);
        }
    }

    void AddButtons(IReadOnlyList<ToolButton> now)
    {
        foreach (var old in shown)
            old.Object.DestroyNow();
        shown.Clear();
        var column = 0;
        var top = 0f;
        for (var i = 0; i < now.Count; i++)
        {
            // A group starts a new row even if the last one is half full. After a first row at 0,
            // a new group begins at 28 + 12 = 40, and an ordinary row at 34.
            if (column == 2 || now[i].BeginsGroup && i > 0)
            {
                column = 0;
                top += ButtonHeight + (now[i].BeginsGroup ? 2 * Gap : Gap);
            }
            // The loop's passes share one i, so the lambda needs its own copy.
            var index = i;
            var button = buttons.Button(
                now[i].Text,
                now[i].Text,
                0,
                Anchor.TopLeft,
                column * (Column + Gap),
                top,
                Column,
                ButtonHeight,
                14);
            column++;
            button.IsNavigable = false;
            button.DisplayEnabled = null;
            button.Clicked += () => editor.Try(() => editor.Tool.Buttons[index].Press());
            shown.Add(button);
        }
        var below = now.Count > 0 ? top + ButtonHeight + Inset : 0;
        panel.Get<RectTransform>()!.SizeDelta.Y = HeightOf(tools.Length, ToolHeight) + 2 * Inset + below;
    }

    static void Paint(Button button, bool isOn)
    {
        button.Face!.Color = isOn ? Look.Accent : Look.Button;
        button.Caption().Color = isOn ? Look.Dark : Look.Text;
    }
}
