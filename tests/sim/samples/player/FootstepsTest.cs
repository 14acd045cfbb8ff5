/*
 * Walks the player with a held key and counts the footstep sounds that begin, first while he moves
 * and then after the key is released. Listen both advances the host and counts, so calls whose
 * result is dropped serve to let the sound settle.
 */
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests.Sim;

public class FootstepsTest
{
    [Fact]
    public void The_players_steps_are_heard_for_as_long_as_he_walks()
    {
        using var host = new Host { Random = new Random(4), IsRepeatable = true };
        host.Load("on-foot", SampleScenes.All["on-foot"]);
        Listen(2);
        host.Input.Post(InputEvent.KeyDown(Key.D));
        Listen(1);
        Assert.InRange(Listen(3), 8, 11);
        host.Input.Post(InputEvent.KeyUp(Key.D));
        Listen(0.5f);
        Assert.Equal(0, Listen(1));

        // Counts the steps that begin in this time.
        int Listen(float seconds)
        {
            var steps = 0;
            for (float time = 0; time < seconds; time += 0.02f)
            {
                host.Step(0.02f);
                // A time below one step of 0.02 marks a sound that has just begun: at 0.01 it
                // counts, and one step later, at 0.03, it does not.
                steps += host.FindAll<AudioSource>().Count(static source =>
                    source is { IsPlaying: true, Time: < 0.02f } && CombatSounds.Steps.Multiclips.Contains(source.Clip!));
            }
            return steps;
        }
    }
}
