/*
 * Draws labels in an otherwise empty scene and checks the vertices and the letter texture that
 * come out of it. Write places a label and steps the host once, because the picture is filled in a
 * frame; the tests then read the shared picture, so they see the letters of all visible labels.
 * Each letter is four vertices in a row, on which the counts, the indices and Ink rely.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public sealed class LabelTest : IDisposable
{
    const string Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";

    readonly Host host = new();

    public LabelTest() => Fonts.Load(host);

    public void Dispose() => host.Dispose();

    Label Write(string text, float width, float height = 30, bool wraps = false) =>
        Write(host.Load("Text", static _ => { }), text, width, height, wraps);

    Label Write(Scene scene, string text, float width, float height, bool wraps = false)
    {
        var o = scene.Create("Text");
        // The label's left edge is at 10, so its right edge is at 10 + width, which the test of
        // long texts uses as its limit.
        o.Add<RectTransform>().Place(Anchor.BottomLeft, 10, 10, width, height);
        var label = o.Add<Label>(l =>
        {
            l.Text = text;
            l.Wraps = wraps;
        });
        host.Step(0.02f);
        return label;
    }

    float Right => host.Ui.Picture.Vertices.Max(v => v.Position.X);

    [Theory]
    [InlineData("Montevideo", 200, false)]
    [InlineData("Continuación Miguel Unamuno", 230, false)]
    [InlineData("Continuación Miguel Unamuno Barrio Asentamiento las Torres", 230, true)]
    public void A_text_that_is_too_long_is_made_smaller_before_it_is_cut(string text, float width, bool isCut)
    {
        var label = Write(text, width);
        Assert.Equal(isCut, label.IsCut);
        // The 1 allows for rounding: a width of 200 permits vertices up to 211. The lower limit
        // shows that something was drawn.
        Assert.InRange(Right, 50, 10 + width + 1);
    }

    [Fact]
    public void Tags_change_colour_size_and_lines_and_are_never_drawn()
    {
        Write("ab<br><color=#FF0000>c</color><size=40>d</size><b>e</b><3", 400, 200);
        var vertices = host.Ui.Picture.Vertices;
        // Seven letters are drawn: a, b, c, d, e and the two of "<3", which is no complete tag.
        Assert.Equal(7 * 4, vertices.Count);
        Assert.Equal(4, vertices.Count(v => v.Color == new Color(1, 0, 0).ToBytes()));
        // Vertex 8 is the first corner of the third letter, c. Y grows upwards, so the line break
        // puts it lower.
        Assert.True(vertices[0].Position.Y > vertices[8].Position.Y + 20);
    }

    [Fact]
    public void A_size_tag_without_a_number_is_ordinary_text()
    {
        Write("<size=big>ab", 400);
        var vertices = host.Ui.Picture.Vertices;
        // All ten characters of "<size=big>" are drawn along with a and b.
        Assert.Equal(12 * 4, vertices.Count);
        Assert.True(vertices.Max(v => v.Position.Y) > vertices.Min(v => v.Position.Y) + 10);
    }

    /// <summary>The letters share one texture, which is filled anew for another size of window, and when it is full.</summary>
    [Theory]
    [InlineData(1920, "")]
    [InlineData(1280, $"<size=200>{Letters}0123456789</size><size=250>{Letters}")]
    public void Letters_that_were_hidden_while_the_texture_was_filled_anew_are_still_readable(float widthMeanwhile, string textMeanwhile)
    {
        var label = Write("Return?", 200);
        var ink = Ink();
        Assert.All(ink, amount => Assert.NotEqual(0, amount));

        // The label is hidden but not destroyed, so on its return it must notice that its letters
        // may have moved in the texture.
        label.Object.SetActive(false);
        var other = Write(label.Object.Scene, $"Paused{textMeanwhile}", 9000, 2000);
        Resize(widthMeanwhile);
        // Going back to the first width makes the letters the same size as before, so the amounts
        // of ink can be compared exactly.
        Resize(1280);
        other.Object.SetActive(false);
        label.Object.SetActive(true);
        host.Step(0.02f);

        Assert.Equal(ink, Ink());
    }

    void Resize(float width)
    {
        VisibleWorld.Of(host).WindowSize = new Vector2(width, width * 9 / 16);
        host.Step(0.02f);
    }

    /// <summary>How much of each letter's rectangle in the texture is covered.</summary>
    int[] Ink()
    {
        var texture = host.Ui.Atlas.Texture!;
        return
        [
            .. host.Ui.Picture.Vertices.Chunk(4).Select(corners =>
            {
                // The search for the least corner starts at 1 and that for the greatest at 0, the
                // ends of the UV range. Width scales both axes, so the texture is taken to be
                // square.
                var low = corners.Aggregate(Vector2.One, (least, corner) => Vector2.Min(least, corner.Uv)) * texture.Width;
                var high = corners.Aggregate(Vector2.Zero, (most, corner) => Vector2.Max(most, corner.Uv)) * texture.Width;
                var sum = 0;
                for (var y = (int)MathF.Round(low.Y); y < MathF.Round(high.Y); y++)
                    for (var x = (int)MathF.Round(low.X); x < MathF.Round(high.X); x++)
                        sum += texture.Bytes[(y * texture.Width + x) * 4 + 3];
                return sum;
            })
        ];
    }
}
