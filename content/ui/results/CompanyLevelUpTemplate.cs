/*
 * Builds the screen for a new company level: headline, level number, some lines of text, a list
 * for rewards, a button and confetti. Fill lays out the fixed parts and passes them to
 * UICompanyLevelUp through its refs. The list starts empty; the refs also carry a template, whose
 * FillReward builds one row with its icon and texts.
 */
using Streethaul.Ui;

namespace Streethaul.Content;

static class CompanyLevelUpTemplate
{
    static readonly Template reward = new("Reward", FillReward);

    public static void Fill(SceneObject o)
    {
        o.Add<RectTransform>().Fill();
        var all = o.Filling("All");
        all.Backdrop();
        all.Add<PlaysSoundWhenShown>(h => h.Clip = Sounds.Reward);
        var headline = all.Text("COMPANY LEVEL UP", 34, Anchor.Top, 0, 36, 700, 46, Look.Accent, bold: true);
        var level = all.Text("", 130, Anchor.Top, 0, 78, 600, 130, bold: true);
        // Moving the pivot from the top edge to the middle would shift the text up by half its
        // height. Lowering it by 65, half of 130, keeps it in place, while scaling now works from
        // its centre.
        level.Rect.Pivot = Anchor.Middle;
        level.Rect.AnchoredPosition -= new Vector2(0, 65);
        var next = all.Text("", 20, Anchor.Top, 0, 214, 600, 30);
        // PointsToGo, LevelBonus and NewJobs each write to the Label on their own object when they
        // are turned on. They must therefore sit on the text's object, and these three labels need
        // no place in the refs.
        all.Text("", 17, Anchor.Top, 0, 240, 600, 24, name: "More").Object.Add<PointsToGo>();
        all.Text("", 22, Anchor.Top, 0, 272, 600, 30, Look.SoftGood, bold: true, name: "Bonus").Object.Add<LevelBonus>();
        all.Text("", 18, Anchor.Top, 0, 308, 1000, 26, name: "Jobs").Object.Add<NewJobs>();
        var list = all.Box("Rewards", Anchor.Top, 0, 348, 520, 0);
        list.Add<LayoutGroup>(l => l.Spacing = new Vector2(0, 8));
        var button = all.Button("Continue", "Continue", Icons.Play, Anchor.Bottom, 0, 40, 280, 64, 26, isMain: true);
        button.HasFirstFocus = true;
        button.GoesBack = true;
        // Confetti is a child of the screen and not of "All", so the CanvasGroup that is added to
        // "All" below doesn't cover it.
        var confetti = o.Filling("Confetti").Add<Confetti>(c => c.colors = [Look.Accent, Look.Good, Look.Route, Look.Bad, Look.Text]);
        o.Screen<UICompanyLevelUp, UICompanyLevelUpRefs>(r =>
        {
            r.generalFadeGroup = all.Add<CanvasGroup>();
            r.buttonContinue = button;
            r.buttonContinueCanvasGroup = button.Object.Add<CanvasGroup>();
            r.tmp_textCompanyLevelUp = headline;
            r.tmp_textPlayerLevelText = level;
            r.tmp_textNextLevelText = next;
            r.tmp_textContinueText = button.Caption();
            r.rewardsList = list;
            r.rewardsListContent = list.Get<RectTransform>()!;
            r.rewardsListItemTemplate = reward;
            r.confettiBlast = confetti;
        });
    }

    static void FillReward(SceneObject o)
    {
        // A row is as wide as the list. With its height of 72 and the list's spacing of 8, rows
        // start 80 apart.
        o.Add<RectTransform>().Place(Anchor.TopLeft, 0, 0, 520, 72);
        o.Add<Image>(i =>
        {
            i.Color = Look.Panel;
            i.Cut = Look.PanelCorner;
        });
        var icon = o.Icon(Icons.Star, Anchor.Left, 24, 0, 34, Look.Accent);
        var category = o.Text("", 17, Anchor.TopLeft, 84, 8, 400, 26, Look.Quiet);
        var name = o.Text("", 24, Anchor.TopLeft, 84, 32, 420, 34, bold: true);
        o.Add<UICompanyLevelUpRewardItem>(item =>
        {
            item.rewardIcon = icon;
            item.rewardCategoryText = category;
            item.rewardNameText = name;
            item.canvasGroup = o.Add<CanvasGroup>();
            item.sprites = [Sprite.OfIcon(Icons.Spray), Sprite.OfIcon(Icons.Paint)];
        });
    }
}
