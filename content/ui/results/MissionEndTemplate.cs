/*
 * Builds the panel that reports a finished mission: result, payment or failure text, experience,
 * three facts and a button to continue. Fill creates the labels, mostly empty, and passes them to
 * UIMissionEnd through its refs, which is where their values come from. Row and Fact each create a
 * fixed title but return only the label for the value. Some labels share one place, so whoever
 * fills them also has to choose which one is visible.
 */
using Streethaul.Ui;

namespace Streethaul.Content;

static class MissionEndTemplate
{
    /// <summary>
    /// Both margins are 32, since 32 + 456 + 32 = 520, the panel's width. Labels anchored at the
    /// top right use Left as their distance from the right edge.
    /// </summary>
    const float Left = 32, Width = 456;

    public static void Fill(SceneObject o)
    {
        o.Add<RectTransform>().Fill();
        var panel = o.Panel("Panel", Anchor.Left, 48, 0, 520, 600);
        var result = panel.Text("", 44, Anchor.TopLeft, Left, 20, Width, 56, bold: true);
        var payment = panel.Box("Payment", Anchor.TopLeft, Left, 92, Width, 120);
        payment.Add<PlaysSoundWhenShown>(h => h.Clip = Sounds.Paid);
        var paid = Row(payment, "Payment", 0, 22);
        var damage = Row(payment, "Damage", 40, 22, Look.Bad);
        // This lies exactly over the value of the damage row, so only one of the two can be shown
        // at a time.
        var undamaged = payment.Text("none", 22, Anchor.TopRight, 0, 40, 220, 40, Look.SoftGood, bold: true);
        payment.Panel("Line", Anchor.TopLeft, 0, 78, Width, 2, Look.Button, 0);
        // The title brings its own colour and weight as mark-up, because Row draws titles in
        // Look.Quiet. The row ends at 80 + 40 = 120, the height of the box.
        var earned = Row(payment, "<color=#F0F0EB><b>Earned</b></color>", 80, 26, Look.Accent);
        // Starts at the same height as the payment box, so the two exclude each other.
        var failure = panel.Text("", 22, Anchor.TopLeft, Left, 92, Width, 80, Look.Quiet, align: Anchor.TopLeft);
        failure.LineHeight = 1.5f;
        var level = panel.Text("", 24, Anchor.TopLeft, Left, 226, 300, 36, bold: true);
        var points = panel.Text("", 22, Anchor.TopRight, Left, 226, 150, 36, Look.SoftGood, bold: true);
        var bar = panel.Meter("Experience", Anchor.TopLeft, Left, 268, Width, 18, Look.SoftGood, LevelProgress.MinShownShare);
        var experience = panel.Text("", 18, Anchor.TopRight, Left, 292, Width, 28, Look.Quiet);
        panel.Text("in this level", 18, Anchor.TopLeft, Left, 292, 300, 28, Look.Quiet);
        var time = Fact(panel, Icons.Clock, "Time left", 0);
        var distance = Fact(panel, Icons.Road, "Route", 1);
        var difficulty = Fact(panel, Icons.Star, "Difficulty", 2);
        var next = panel.Button("Continue", "Continue", Icons.Play, Anchor.BottomLeft, Left, 32, Width, 64, 26, isMain: true);
        next.HasFirstFocus = true;
        next.GoesBack = true;
        o.Screen<UIMissionEnd, UIMissionEndRefs>(r =>
        {
            r.tmp_textResultText = result;
            r.rectTransformPayment = payment.Get<RectTransform>()!;
            r.textFailure = failure;
            r.buttonContinue = next;
            r.tmp_textPaymentValue = paid;
            r.tmp_textDamageValue = damage;
            r.tmp_textEarnedTotalCashValue = earned;
            r.textNoDamage = undamaged;
            r.tmp_textCurrentLevelValue = level;
            r.tmp_textCurrentExperienceValue = experience;
            r.tmp_textEarnedExperienceValue = points;
            r.sliderExperience = bar;
            r.tmp_textTimeValue = time;
            r.tmp_textDistanceValue = distance;
            r.tmp_textDifficultyValue = difficulty;
        });
    }

    /// <summary>
    /// Size and colour apply only to the value; the title is always 22 and quiet. Both halves are
    /// 220 wide and so fit side by side into 456.
    /// </summary>
    static Label Row(SceneObject payment, string title, float y, float size, Color? color = null)
    {
        payment.Text(title, 22, Anchor.TopLeft, 0, y, 220, 40, Look.Quiet);
        return payment.Text("", size, Anchor.TopRight, 0, y, 220, 40, color, bold: true);
    }

    /// <summary>
    /// Place counts from 0. Boxes are 148 wide and start 154 apart, so the third ends at 308 + 148
    /// = 456, flush with the rest of the panel.
    /// </summary>
    static Label Fact(SceneObject panel, int icon, string title, int place)
    {
        var box = panel.Panel(title, Anchor.TopLeft, Left + 154 * place, 340, 148, 92, Look.Inner, Look.ButtonCorner);
        box.Icon(icon, Anchor.Top, 0, 9, 24, Look.Accent);
        box.Text(title, 16, Anchor.Bottom, 0, 6, 140, 24, Look.Quiet);
        return box.Text("", 20, Anchor.Top, 0, 34, 140, 30, bold: true);
    }
}
