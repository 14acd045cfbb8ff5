using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public sealed class LabelTest : IDisposable
{
    readonly Host host = new();

    public LabelTest() => Fonts.Load(host);

    public void Dispose() => host.Dispose();

    Label Write(string text, float width, float height = 30, bool wraps = false)
    {
        var o = host.Load("Text", static _ => { }).Create("Text");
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
        Assert.InRange(Right, 50, 10 + width + 1);
    }

    [Fact]
    public void Tags_change_colour_size_and_lines_and_are_never_drawn()
    {
        Write("ab<br><color=#FF0000>c</color><size=40>d</size><b>e</b><3", 400, 200);
        var vertices = host.Ui.Picture.Vertices;
        Assert.Equal(7 * 4, vertices.Count);
        Assert.Equal(4, vertices.Count(v => v.Color == new Color(1, 0, 0).ToBytes()));
        Assert.True(vertices[0].Position.Y > vertices[8].Position.Y + 20);
    }

    [Fact]
    public void A_size_tag_without_a_number_is_ordinary_text()
    {
        Write("<size=big>ab", 400);
        var vertices = host.Ui.Picture.Vertices;
        Assert.Equal(12 * 4, vertices.Count);
        Assert.True(vertices.Max(v => v.Position.Y) > vertices.Min(v => v.Position.Y) + 10);
    }
}
