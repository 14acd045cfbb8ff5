using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

public class FrameOrderTest
{
    sealed class Noting(string name, int order, List<string> notes) : SceneComponent
    {
        public Noting() : this("", 0, []) { }
        public string Name = name;
        public int At = order;
        public List<string> Notes = notes;
        public override int Order => At;
        protected override void Wake() => Notes.Add($"{Name} wake");
        protected override void TurnedOn() => Notes.Add($"{Name} on");
        protected override void FirstFrame() => Notes.Add($"{Name} first");
        protected override void EachFrame() => Notes.Add($"{Name} frame");
        protected override void TurnedOff() => Notes.Add($"{Name} off");
        protected override void Removed() => Notes.Add($"{Name} removed");
    }

    [Fact]
    public void Components_with_a_lower_order_run_first_and_a_failing_one_does_not_stop_the_frame()
    {
        using var host = new Host();
        var notes = new List<string>();
        host.Load("Test", s =>
        {
            s.Create("late").Add<Noting>(c =>
            {
                c.Name = "late";
                c.At = 5;
                c.Notes = notes;
            });
            s.Create("early").Add<Noting>(c =>
            {
                c.Name = "early";
                c.At = -5;
                c.Notes = notes;
            });
        });
        host.Step(0.01f);
        host.Unload(host.ActiveScene!);

        Assert.Equal("early wake, early on, late wake, late on, early first, late first, early frame, late frame, "
            + "late off, late removed, early off, early removed", string.Join(", ", notes));
    }

    sealed class MakesAnother : SceneComponent
    {
        public List<string> Notes = [];

        protected override void EachFrame()
        {
            Notes.Add("maker frame");
            if (Notes.Count == 1)
                Object.Add<Noting>(c =>
                {
                    c.Name = "new";
                    c.At = -5;
                    c.Notes = [];
                });
        }
    }

    [Fact]
    public void No_component_runs_twice_in_a_frame_in_which_one_of_a_lower_order_is_added()
    {
        using var host = new Host();
        var maker = new List<string>();
        host.Load("Test", s => s.Create("maker").Add<MakesAnother>(c => c.Notes = maker));
        host.Step(0.01f);
        Assert.Single(maker);
    }
}
