/*
 * Builds the pause menu: a column at the left with the choices, and the list of controls at the
 * right. The question about leaving takes the same space as the settings and garage buttons, so
 * UIDrivePause, which gets both sets in its refs, has to show one at a time.
 */
using Streethaul.Ui;

namespace Streethaul.Content;

static class DrivePauseTemplate
{
    public static void Fill(SceneObject o)
    {
        o.Add<RectTransform>().Fill();
        o.Backdrop();
        // The height of 0 is only a start value; StretchDownTo sets the real extent.
        var column = o.Panel("Column", Anchor.TopLeft, 0, 0, 400, 0, cut: 0).StretchDownTo(0);
        var headline = column.Text("Paused", 44, Anchor.TopLeft, 40, 64, 320, 54, bold: true);
        column.Text("Your job is waiting.", 19, Anchor.TopLeft, 40, 116, 320, 26, Look.Quiet);
        var resume = column.Button("Resume", "Resume", Icons.Play, Anchor.TopLeft, 40, 176, 320, 56, 22, isMain: true);
        resume.HasFirstFocus = true;
        resume.GoesBack = true;
        // Menu also opens the pause from the drive, so the same button leads in and out.
        resume.ShortcutButton = GamepadButton.Menu;
        var settings = column.Button("Settings", "Settings", Icons.Gear, Anchor.TopLeft, 40, 244, 320, 56);
        var garage = column.Button("Back to garage", "Back to garage", Icons.Leave, Anchor.TopLeft, 40, 312, 320, 56);

        var question = column.Box("Question", Anchor.TopLeft, 40, 250, 320, 60);
        question.Text("Return to the garage?", 22, Anchor.TopLeft, 0, 0, 320, 32, bold: true);
        var subtext = question.Text("The job will count as failed.", 19, Anchor.TopLeft, 0, 30, 320, 26, Look.Quiet);
        var leave = column.Button("Confirm", "Yes, leave", 0, Anchor.TopLeft, 40, 320, 154, 56, color: Look.Bad);
        var stay = column.Button("Reject", "No, stay", 0, Anchor.TopLeft, 206, 320, 154, 56);
        // Going back answers no, which keeps the job.
        stay.GoesBack = true;
        ControlsPanel.Add(o);
        o.Screen<UIDrivePause, UIDrivePauseRefs>(r =>
        {
            r.tmp_textHeadline = headline;
            r.tmp_textSubtext = subtext;
            // This is the whole question box, so hiding it hides both of its lines.
            r.rectTransformSubtext = question.Get<RectTransform>()!;
            r.buttonBack = resume;
            r.buttonSettings = settings;
            r.buttonBackToGarage = garage;
            r.buttonConfirm = leave;
            r.buttonReject = stay;
        });
    }
}
