using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Asks before the player leaves, because the town that he has built isn't saved.</summary>
sealed class LeaveQuestion
{
    readonly ResetManagerShared exit;
    readonly Func<bool> hasBuilt;
    SceneObject? panel;
    bool isSure;

    LeaveQuestion(ResetManagerShared exit, Func<bool> hasBuilt)
    {
        this.exit = exit;
        this.hasBuilt = hasBuilt;
    }

    public static void Add(ResetManagerShared exit, Func<bool> hasBuilt) => exit.MayLeave = new LeaveQuestion(exit, hasBuilt).MayLeave;

    /// <summary>Escape opens the question, and closes it again.</summary>
    bool MayLeave()
    {
        if (isSure || !hasBuilt())
            return true;
        if (panel.Exists())
            Stay();
        else
            Ask();
        return false;
    }

    void Ask()
    {
        panel = exit.Object.Scene.Create("Leave?");
        panel.Add<RectTransform>(static r => r.RootLayer = 30).Fill();
        var box = panel.Panel("Question", Anchor.Middle, 0, 0, 460, 130);
        box.Text("Your town isn't saved. Leave it all the same?", 19, Anchor.Top, 0, 20, 440, 30, align: Anchor.Middle);
        AddButton("Stay", -105, isMain: true).Clicked += Stay;
        AddButton("Leave it", 105).Clicked += () =>
        {
            isSure = true;
            exit.DoReset();
        };

        Button AddButton(string text, float x, bool isMain = false)
        {
            var button = box.Button(text, text, 0, Anchor.Bottom, x, 18, 190, 46, isMain: isMain);
            button.HasFirstFocus = isMain;
            return button;
        }
    }

    void Stay() => panel?.Destroy();
}
