using System.Numerics;
using Streethaul.Desktop;
using Streethaul.Engine;

namespace Streethaul.Bench;

/// <summary>The engine of one car, from the first frame in which it is heard to the last.</summary>
sealed class HeardEngine(int firstFrame)
{
    public record struct Moment(SoundPicture Ear, Voice Voice)
    {
        /// <summary>-1 is beside the left ear, 1 beside the right one.</summary>
        public readonly float Side =>
            Vector3.Normalize(Vector3.Transform(Voice.Position - Ear.ListenerPosition, Quaternion.Conjugate(Ear.ListenerRotation))).X;

        public readonly float Loudness => LoudnessOf(Voice, Ear.ListenerPosition);
    }

    const float FramesPerSecond = StreetRecording.FramesPerSecond;

    /// <summary>A sound whose <see cref="Moment.Side"/> differs from 0 by more than this clearly comes from one side.</summary>
    const float Beside = 0.5f;

    readonly List<Moment> moments = [];

    public int LastFrame => firstFrame + moments.Count - 1;
    public Moment Last => moments[^1];
    public float Loudest => moments.Max(moment => moment.Loudness);

    public static float LoudnessOf(in Voice voice, Vector3 ear) =>
        voice.Volume * voice.Reach / MathF.Max(Vector3.Distance(voice.Position, ear), voice.Reach);

    public void Add(SoundPicture ear, in Voice voice) => moments.Add(new Moment(ear, voice));

    /// <summary>Whether the engine is heard first on one side and then on the other.</summary>
    public bool PassesFromEarToEar => moments.Any(moment => moment.Side < -Beside) && moments.Any(moment => moment.Side > Beside);

    /// <summary>How often the engine's pitch drops within a tenth of a second although the car accelerates.</summary>
    public int GearsChangedUp
    {
        get
        {
            const int tenth = (int)FramesPerSecond / 10;
            var gears = 0;
            for (var i = 3 * tenth; i + 3 * tenth < moments.Count; i++)
            {
                if (moments[i + tenth].Voice.Pitch > 0.9f * moments[i].Voice.Pitch)
                    continue;
                if (SpeedFrom(i + tenth, 2 * tenth) <= SpeedFrom(i - 3 * tenth, 2 * tenth))
                    continue;
                gears++;
                i += 3 * tenth;
            }
            return gears;
        }
    }

    float SpeedFrom(int moment, int frames) =>
        Vector3.Distance(moments[moment].Voice.Position, moments[moment + frames].Voice.Position) / frames * FramesPerSecond;

    /// <summary>Plays only this car. Returns what both ears hear, and the silence after it.</summary>
    public float[] PlayAlone(Speakers speakers)
    {
        const int silence = 10;
        var frame = new float[2 * StreetRecording.Rate / StreetRecording.FramesPerSecond];
        var heard = new float[frame.Length * (moments.Count + silence)];
        for (var i = 0; i < moments.Count + silence; i++)
        {
            var ear = moments[Math.Min(i, moments.Count - 1)].Ear;
            var alone = new SoundPicture
            {
                ListenerPosition = ear.ListenerPosition,
                ListenerRotation = ear.ListenerRotation,
                Volume = ear.Volume,
            };
            if (i < moments.Count)
                alone.Voices.Add(moments[i].Voice);
            speakers.Play(alone);
            speakers.Render(frame);
            frame.CopyTo(heard, i * frame.Length);
        }
        return heard;
    }
}
