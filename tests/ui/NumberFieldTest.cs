using Streethaul.Content;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

/// <summary>The player types numbers.</summary>
public class NumberFieldTest
{
    /// <summary>
    /// While the player types 0.5, the field contains 0 for a moment, which must not be entered. If he types again later, the new number
    /// replaces the old one, unless he presses an arrow key first.
    /// </summary>
    [Fact]
    public void A_number_is_entered_when_the_player_presses_Enter_or_clicks_elsewhere()
    {
        using var host = new Host();
        List<string> entered = [];
        NumberField? field = null;
        host.Load("Form", scene =>
        {
            var root = scene.Create("Screen");
            root.Add<RectTransform>(r => r.RootLayer = 1).Fill();
            field = root.NumberField("Number", Anchor.Middle, 0, 0, 100, 40);
            field.Entered += entered.Add;
        });
        host.Step(0.02f);

        Type("0.5");
        Assert.Equal([], entered);
        Post(InputEvent.KeyDown(Key.Enter));
        Assert.Equal(["0.5"], entered);
        Type("7");
        Post(InputEvent.PointerDown(default));
        Assert.Equal(["0.5", "7"], entered);
        Type("");
        Post(InputEvent.KeyDown(Key.Tab));
        Assert.Equal(2, entered.Count);
        field!.Press();
        Post(InputEvent.KeyDown(Key.Right));
        Post(InputEvent.Typed('5'));
        Post(InputEvent.KeyDown(Key.Enter));
        Assert.Equal("75", entered[^1]);

        void Type(string text)
        {
            field!.Press();
            foreach (var letter in text)
                Post(InputEvent.Typed(letter));
        }

        void Post(InputEvent e)
        {
            host.Input.Post(e);
            host.Step(0.02f);
        }
    }
}
