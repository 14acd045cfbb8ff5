using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenAL;

namespace Streethaul.Desktop;

/// <summary>One open sound device with a native source for each voice.</summary>
public sealed unsafe partial class Speakers : IAudioDevice, IDisposable
{
    struct Sounding
    {
        public uint Source;
        public int Start, LastHeard;
        public AudioClip? Clip;
    }

    const int IsConnected = 0x313, UsualVoices = 32;

    readonly ALContext context = ALContext.GetApi(soft: true);
    readonly AL al = AL.GetApi(soft: true);
    readonly Device* device;
    readonly Context* native;
    readonly Dictionary<int, Sounding> voices = new(UsualVoices);
    readonly Dictionary<AudioClip, uint> buffers = [];
    readonly List<int> ended = new(UsualVoices);
    int frame;

    Speakers(Device* device, int* attributes)
    {
        this.device = device;
        native = context.CreateContext(device, attributes);
        context.MakeContextCurrent(native);
        al.DistanceModel(DistanceModel.InverseDistanceClamped);
    }

    /// <summary>Null when the machine has no way to make sound.</summary>
    public static Speakers? Open()
    {
        var device = ALContext.GetApi(soft: true).OpenDevice("");
        return device == null ? null : new Speakers(device, null);
    }

    /// <summary>Sounds into memory instead: <see cref="Render"/> gives what the player would hear, in stereo.</summary>
    public static Speakers? OpenSilent(int sampleRate)
    {
        var device = alcLoopbackOpenDeviceSOFT(null);
        if (device == null)
            return null;
        const int frequency = 0x1007, channels = 0x1990, stereo = 0x1501, type = 0x1991, floats = 0x1406;
        var attributes = stackalloc int[] { frequency, sampleRate, channels, stereo, type, floats, 0 };
        return new Speakers(device, attributes);
    }

    public void Render(Span<float> samples)
    {
        fixed (float* p = samples)
            alcRenderSamplesSOFT(device, p, samples.Length / 2);
    }

    [LibraryImport("openal")]
    private static partial Device* alcLoopbackOpenDeviceSOFT(byte* name);

    [LibraryImport("openal")]
    private static partial void alcRenderSamplesSOFT(Device* device, void* buffer, int samples);

    /// <summary>True when the device was unplugged.</summary>
    public bool IsLost
    {
        get
        {
            int connected = 1;
            context.GetContextProperty(device, (GetContextInteger)IsConnected, 1, &connected);
            return connected == 0;
        }
    }

    public void Play(SoundPicture picture)
    {
        frame++;
        TurnEar(picture);
        foreach (var voice in picture.Voices)
            Play(voice, picture.Ear);
        foreach (var (id, sounding) in voices)
            if (sounding.LastHeard != frame)
                ended.Add(id);
        foreach (var id in ended)
        {
            al.DeleteSource(voices[id].Source);
            voices.Remove(id);
        }
        ended.Clear();
    }

    void TurnEar(SoundPicture picture)
    {
        al.SetListenerProperty(ListenerFloat.Gain, picture.Volume);
        var ahead = Native(Vector3.Transform(Vector3.UnitZ, picture.EarRotation));
        var up = Native(Vector3.Transform(Vector3.UnitY, picture.EarRotation));
        var directions = stackalloc float[] { ahead.X, ahead.Y, ahead.Z, up.X, up.Y, up.Z };
        al.SetListenerProperty(ListenerFloatArray.Orientation, directions);
    }

    /// <summary>The sound library's space is right-handed.</summary>
    static Vector3 Native(Vector3 v) => v with { Z = -v.Z };

    /// <summary>
    /// The native ear stays at the origin: the mixer has its own thread, and would now and then find it a frame ahead of the truck.
    /// </summary>
    void Play(in Voice voice, Vector3 ear)
    {
        ref var sounding = ref CollectionsMarshal.GetValueRefOrAddDefault(voices, voice.Id, out var isKnown);
        if (!isKnown)
            sounding = new Sounding { Source = al.GenSource(), Start = -1 };
        sounding.LastHeard = frame;
        var source = sounding.Source;
        var place = Native(voice.Position - ear);
        al.SetSourceProperty(source, SourceVector3.Position, place.X, place.Y, place.Z);
        al.SetSourceProperty(source, SourceFloat.Gain, Math.Clamp(voice.Volume, 0, 1));
        al.SetSourceProperty(source, SourceFloat.Pitch, Math.Clamp(voice.Pitch, 0.01f, 8));
        al.SetSourceProperty(source, SourceFloat.ReferenceDistance, MathF.Max(voice.Reach, 0.1f));
        al.SetSourceProperty(source, SourceBoolean.Looping, voice.Loops);
        if (sounding.Start == voice.Start && sounding.Clip == voice.Clip)
            return;
        sounding.Start = voice.Start;
        sounding.Clip = voice.Clip;
        al.SourceStop(source);
        // HACK: a queue of one. With the buffer set directly the library's mixer now
        // and then runs past the end of a sped-up loop, and crashes.
        var buffer = BufferOf(voice.Clip);
        al.SetSourceProperty(source, SourceInteger.Buffer, 0);
        al.SourceQueueBuffers(source, 1, &buffer);
        al.SetSourceProperty(source, SourceFloat.SecOffset, voice.Time);
        al.SourcePlay(source);
    }

    /// <summary>Hands the samples to the device now; otherwise the frame in which a clip first plays pays for that.</summary>
    public void Load(IEnumerable<AudioClip> clips)
    {
        foreach (var clip in clips)
            BufferOf(clip);
    }

    uint BufferOf(AudioClip clip)
    {
        if (buffers.TryGetValue(clip, out var buffer))
            return buffer;
        buffers[clip] = buffer = al.GenBuffer();
        fixed (short* p = clip.Samples)
            al.BufferData(
                buffer,
                clip.Channels == 2 ? BufferFormat.Stereo16 : BufferFormat.Mono16,
                p,
                clip.Samples.Length * sizeof(short),
                clip.SampleRate);
        return buffer;
    }

    public void Dispose()
    {
        context.MakeContextCurrent(null);
        context.DestroyContext(native);
        context.CloseDevice(device);
    }
}
