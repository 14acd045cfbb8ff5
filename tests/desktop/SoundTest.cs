using System.Numerics;
using Streethaul.Desktop;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

/// <summary>Renders the sound of scenes into memory and measures it.</summary>
public class SoundTest
{
    const int Rate = 48000;

    [Fact]
    public void A_horn_is_heard_from_its_side_fades_with_distance_and_rises_with_pitch()
    {
        using var speakers = Speakers.OpenSilent(Rate) ?? throw new InvalidOperationException("The sound library has no silent device.");
        using var host = new Host();
        var horn = new AudioSource();
        host.Load("Test", s =>
        {
            s.Create("Ear").Add<Camera>();
            horn = s.Create("Horn").Add<AudioSource>(a =>
            {
                a.Clip = Tone(440);
                a.Loops = true;
            });
        });
        horn.Play();

        (float Left, float Right, float Hertz) Hear(Vector3 place, float pitch = 1)
        {
            horn.Transform.Position = place;
            horn.Pitch = pitch;
            host.Step(0.1f);
            speakers.Play(SoundWorld.Of(host).Take());
            return Listen(speakers);
        }

        var right = Hear(new Vector3(8, 0, 0));
        var left = Hear(new Vector3(-8, 0, 0));
        var far = Hear(new Vector3(-80, 0, 0));
        var high = Hear(new Vector3(-8, 0, 0), pitch: 1.5f);
        horn.Stop();
        var silent = Hear(default);

        Assert.True(right.Right > 2 * right.Left, $"{right}");
        Assert.True(left.Left > 2 * left.Right, $"{left}");
        Assert.True(far.Left < left.Left / 4, $"{far}");
        Assert.InRange(left.Hertz, 430, 450);
        Assert.InRange(high.Hertz, 640, 680);
        Assert.True(silent is { Left: < 0.001f, Right: < 0.001f }, $"{silent}");
    }

    [Fact]
    public void Only_the_loudest_of_many_sounds_in_a_street_are_heard_and_none_from_too_far_away()
    {
        using var host = new Host();
        host.Load("Test", s =>
        {
            s.Create("Ear").Add<Camera>();
            for (var metres = 1; metres <= 100; metres++)
                s.Create("Car").Add<AudioSource>(a =>
                {
                    a.Clip = Tone(100);
                    a.Loops = true;
                    a.FarDistance = 45;
                }).Transform.Position = new(metres, 0, 0);
            s.Create("Truck").Add<AudioSource>(a =>
            {
                a.Clip = Tone(50);
                a.Loops = true;
            }).Transform.Position = new(200, 0, 0);
        });
        foreach (var source in host.FindAll<AudioSource>())
            source.Play();
        host.Step(0.1f);
        var voices = SoundWorld.Of(host).Take().Voices;
        Assert.Equal([.. Enumerable.Range(1, 44), 200], voices.Select(voice => (int)voice.Position.X).Order());
        Assert.InRange(voices.Single(voice => voice.Position.X == 44).Volume, 0.01f, 0.1f);

        foreach (var car in host.FindAll<AudioSource>().Where(source => source.FarDistance == 45))
            car.FarDistance = 1000;
        Assert.Equal([.. Enumerable.Range(1, 47), 200], SoundWorld.Of(host).Take().Voices.Select(voice => (int)voice.Position.X).Order());
    }

    [Fact]
    public void A_clip_starts_at_its_beginning_ends_without_a_device_and_waits_in_a_pause()
    {
        using var host = new Host();
        var bang = new AudioSource();
        host.Load("Test", s => bang = s.Create("Bang").Add<AudioSource>(a => a.Clip = Tone(100)));
        bang.Play();
        bang.Stop();
        bang.Play();
        host.Step(0.1f);
        Assert.Equal(0, Assert.Single(SoundWorld.Of(host).Take().Voices).Time);

        host.Time.Scale = 0;
        host.Step(5);
        Assert.True(bang.IsPlaying);
        Assert.Empty(SoundWorld.Of(host).Take().Voices);

        host.Time.Scale = 1;
        host.Step(0.6f);
        Assert.Equal(0.6f, bang.Time, 0.001f);
        host.Step(0.6f);
        Assert.False(bang.IsPlaying);
    }

    [Fact]
    public void A_loop_continues_at_any_pitch_wherever_it_ends_in_the_buffer()
    {
        using var speakers = Speakers.OpenSilent(Rate) ?? throw new InvalidOperationException("The sound library has no silent device.");
        using var host = new Host();
        var engine = new AudioSource();
        var oneTurn = new AudioClip("Turn", Rate, 1, Tone(100).Samples[..(Rate / 20)]);
        host.Load("Test", s =>
        {
            s.Create("Ear").Add<Camera>();
            engine = s.Create("Engine").Add<AudioSource>(a =>
            {
                a.Clip = oneTurn;
                a.Loops = true;
            });
        });
        engine.Play();

        for (engine.Pitch = 1; engine.Pitch < 4; engine.Pitch += 0.02f)
        {
            host.Step(0.1f);
            speakers.Play(SoundWorld.Of(host).Take());
            Assert.InRange(Listen(speakers).Left, 0.05f, 0.5f);
        }
    }

    static AudioClip Tone(float hertz)
    {
        var samples = new short[Rate];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = (short)(12000 * MathF.Sin(i * hertz * MathF.Tau / Rate));
        return new AudioClip("Tone", Rate, 1, samples);
    }

    /// <summary>Loudness of both ears and the pitch of the louder one, after changes have settled.</summary>
    static (float Left, float Right, float Hertz) Listen(Speakers speakers)
    {
        var samples = new float[Rate];
        speakers.Render(samples);
        speakers.Render(samples);
        var left = 0f;
        var right = 0f;
        var crossings = 0;
        for (var i = 2; i < samples.Length; i += 2)
        {
            left += samples[i] * samples[i];
            right += samples[i + 1] * samples[i + 1];
            if (samples[i] > 0 != samples[i - 2] > 0)
                crossings++;
        }
        return (MathF.Sqrt(left / (Rate / 2)), MathF.Sqrt(right / (Rate / 2)), crossings / 2f / (samples.Length / 2f / Rate));
    }
}
