using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenAL;

namespace Streethaul.Desktop;

/// <summary>An open sound device. Each playing sound has a native source.</summary>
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

    /// <summary>Opens the default device. Returns null if the machine has none.</summary>
    public static Speakers? Open()
    {
        var device = ALContext.GetApi(soft: true).OpenDevice("");
        return device == null ? null : new Speakers(device, null);
    }

    /// <summary>
    /// Creates a device that writes to memory instead. <see cref="Render"/> then returns in stereo what the player would hear.
    /// </summary>
    public static Speakers? OpenSilent(int sampleRate)
    {
        var device = alcLoopbackOpenDeviceSOFT(null);
        if (device == null)
            return null;
        const int frequency = 0x1007, channels = 0x1990, stereo = 0x1501, type = 0x1991, floats = 0x1406, mode = 0x19AC, plain = 0x19AE;
        // Without the plain mode, a user's settings for headphones would let each ear hear what is on the other side, too.
        var attributes = stackalloc int[] { frequency, sampleRate, channels, stereo, type, floats, mode, plain, 0 };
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

    /// <summary>Whether the device was unplugged.</summary>
    public bool IsLost
    {
        get
        {
            var connected = 1;
            context.GetContextProperty(device, (GetContextInteger)IsConnected, 1, &connected);
            return connected == 0;
        }
    }

    public void Play(SoundPicture picture)
    {
        frame++;
        SetListener(picture);
        foreach (var voice in picture.Voices)
            Play(voice, picture.ListenerPosition);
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

    void SetListener(SoundPicture picture)
    {
        al.SetListenerProperty(ListenerFloat.Gain, picture.Volume);
        var ahead = Native(Vector3.Transform(Vector3.UnitZ, picture.ListenerRotation));
        var up = Native(Vector3.Transform(Vector3.UnitY, picture.ListenerRotation));
        var directions = stackalloc float[] { ahead.X, ahead.Y, ahead.Z, up.X, up.Y, up.Z };
        al.SetListenerProperty(ListenerFloatArray.Orientation, directions);
    }

    /// <summary>Converts a vector for the sound library, whose coordinates are right-handed.</summary>
    static Vector3 Native(Vector3 v) => v with { Z = -v.Z };

    /// <summary>
    /// Plays a sound at its offset from the listener. The native listener always stays at the origin: the library mixes on its own thread,
    /// and would sometimes use the listener's new position with the truck's old one.
    /// </summary>
    void Play(in Voice voice, Vector3 listener)
    {
        ref var sounding = ref CollectionsMarshal.GetValueRefOrAddDefault(voices, voice.Id, out var isKnown);
        if (!isKnown)
            sounding = new Sounding { Source = al.GenSource(), Start = -1 };
        sounding.LastHeard = frame;
        var source = sounding.Source;
        var offset = Native(voice.Position - listener);
        al.SetSourceProperty(source, SourceVector3.Position, offset.X, offset.Y, offset.Z);
        al.SetSourceProperty(source, SourceFloat.Gain, Math.Clamp(voice.Volume, 0, 1));
        al.SetSourceProperty(source, SourceFloat.Pitch, Math.Clamp(voice.Pitch, 0.01f, 8));
        al.SetSourceProperty(source, SourceFloat.ReferenceDistance, MathF.Max(voice.Reach, 0.1f));
        al.SetSourceProperty(source, SourceBoolean.Looping, voice.Loops);
        if (sounding.Start == voice.Start && sounding.Clip == voice.Clip)
            return;
        sounding.Start = voice.Start;
        sounding.Clip = voice.Clip;
        al.SourceStop(source);
        // HACK: the buffer is set as a queue with one element. If it is set directly, the library's mixer sometimes reads past the end of a
        // loop that is played faster, and crashes.
        var buffer = BufferOf(voice.Clip);
        al.SetSourceProperty(source, SourceInteger.Buffer, 0);
        al.SourceQueueBuffers(source, 1, &buffer);
        al.SetSourceProperty(source, SourceFloat.SecOffset, voice.Time);
        al.SourcePlay(source);
    }

    /// <summary>
    /// Copies the samples of all clips to the device. Otherwise a clip would be copied when it is first played, which delays that frame.
    /// </summary>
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
