/*
 * Opens one screen after another and explores it with the arrow keys, as a search that spreads
 * outwards from the focused widget. The search gives the fewest presses to each widget it can
 * reach; the test compares this with the usable widgets on the screen and collects all faults, so
 * one run reports every screen. Each screen is closed before the next one opens, so that its
 * widgets don't mix with the others.
 */
using Streethaul.Engine;
using Streethaul.Shell;
using Streethaul.Ui;
using Xunit;

namespace Streethaul.Tests;

/// <summary>Arrow keys reach every widget of every screen in a few presses, and the focus is always visible.</summary>
public sealed class ReachedByKeysTest : IDisposable
{
    const int MostPresses = 6;

    static readonly Key[] arrows = [Key.Up, Key.Down, Key.Left, Key.Right];

    readonly PlayedGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Every_widget_is_a_few_presses_away()
    {
        PlayedGame.Player.missionData.activeMissionIndex = 0;
        PlayedGame.Player.tutorialData.currentTutorialStep = eTutorialStep.Finished;
        List<string> faults = [];
        foreach (var type in (eUIType[])[eUIType.IntroHud, eUIType.GarageHud, eUIType.Garage, eUIType.Jobs, eUIType.Settings,
            eUIType.JobDisclaimer, eUIType.DrivePause, eUIType.MissionEnd])
        {
            game.Show(type);
            // The search needs a focused widget to start from, and one arrow key gives the focus
            // to one.
            if (game.Host.Ui.Focus.Current is null)
                game.Host.Hit(Key.Down);
            var reached = PressesFromFocus();
            // A widget that wasn't reached counts as int.MaxValue presses and so fails the limit,
            // but the message then says "after 0".
            faults.AddRange(game.Host.FindAll<Selectable>().Where(static widget => widget is { IsNavigable: true, CanUse: true })
                .Where(widget => widget.Rect.ShownAlpha > 0 && reached.GetValueOrDefault(widget, int.MaxValue) > MostPresses)
                .Select(widget => $"{type}: {widget.Object.Name} after {reached.GetValueOrDefault(widget)}"));
            faults.AddRange(reached.Keys.Where(static widget => widget.Face is null)
                .Select(widget => $"{type}: {widget.Object.Name} has no frame"));
            // With a single widget Tab has nowhere to go, so the check is left out.
            if (reached.Count > 1 && !TabLeadsOnAndBack())
                faults.Add($"{type}: Tab and Shift+Tab");
            PlayedGame.Screens.UI_CloseElement(type);
            game.Wait(0.7f);
        }
        Assert.Equal([], faults);
    }

    bool TabLeadsOnAndBack()
    {
        var focus = game.Host.Ui.Focus;
        var first = focus.Current;
        game.Host.Hit(Key.Tab);
        var next = focus.Current;
        // Shift is posted as held down around the Tab and let go afterwards, or it would affect
        // later keys.
        game.Host.Input.Post(InputEvent.KeyDown(Key.LeftShift));
        game.Host.Hit(Key.Tab);
        game.Host.Input.Post(InputEvent.KeyUp(Key.LeftShift));
        return next != first && focus.Current == first;
    }

    Dictionary<Selectable, int> PressesFromFocus()
    {
        var focus = game.Host.Ui.Focus;
        var reached = new Dictionary<Selectable, int> { [focus.Current!] = 0 };
        var queue = new Queue<Selectable>(reached.Keys);
        while (queue.TryDequeue(out var from))
        {
            foreach (var arrow in arrows)
            {
                // The focus is put back for each arrow, because the previous one may have moved
                // it.
                focus.Set(from);
                game.Host.Hit(arrow);
                // The queue hands out nearer widgets first, so the first count stored for a widget
                // is its smallest and TryAdd keeps it.
                if (reached.TryAdd(focus.Current!, reached[from] + 1))
                    queue.Enqueue(focus.Current!);
            }
        }
        return reached;
    }
}
