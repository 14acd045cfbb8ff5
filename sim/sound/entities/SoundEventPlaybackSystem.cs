/*
 * Collects sound requests in a queue and plays them once per update. Initialize publishes the
 * queue through the Singleton entity, so other code can add requests only after that call.
 * OnUpdate then empties the queue: sounds of type OneShot go straight to the ISoundPlayer, without
 * an entity, and those of other types become sound entities through the command buffer.
 */
namespace Streethaul.Sim.Sound;

/// <summary>Plays the sounds that other systems have requested since the last frame.</summary>
[RunsIn<MainThreadEventPlaybackGroup>]
public sealed class SoundEventPlaybackSystem : BeginSimulationSystemBase
{
    public struct SoundEventData(Entity targetEntity, int id, Vector3 position, float volume, SoundType soundType, float delay)
    {
        public Entity TargetEntity = targetEntity;
        public int Id = id;
        public Vector3 Position = position;

        /// <summary>1 is the sound's normal volume.</summary>
        public float Volume = volume;
        public float Delay = delay;
        public SoundType SoundType = soundType;

        public SoundEventData(int id, Vector3 position) : this(id, position, 1, 0) { }

        public SoundEventData(int id, Vector3 position, float volume, float delay)
            : this(id, position, volume, SoundType.Default, delay) { }

        public SoundEventData(int id, Vector3 position, float volume, SoundType soundType, float delay)
            : this(Entity.Null, id, position, volume, soundType, delay) { }
    }

    /// <summary>Takes requests for sounds. It exists only in worlds with sound. Only one thread at a time may add requests.</summary>
    public struct Singleton
    {
        /// <summary>Null in a default value, which ignores all requests.</summary>
        public Queue<SoundEventData>? EventQueue;

        public readonly void PlayOneShot(int id, Vector3 position, float volume = 1)
        {
            // An id of -1 means no sound and is dropped here, before it takes a place in the
            // queue.
            if (id != -1)
                EventQueue?.Enqueue(new SoundEventData(id, position, volume, SoundType.OneShot, 0));
        }
    }

    readonly Queue<SoundEventData> eventQueue = new();
    Query soundTemplateQuery = null!;
    ISoundPlayer? soundPlayer;

    public void Initialize(ISoundPlayer soundPlayer)
    {
        // The singleton is created only on the first call, so this test must come before the
        // assignment below. Later calls just exchange the player.
        if (this.soundPlayer is null)
            Entities.Add(Entities.Create(), new Singleton { EventQueue = eventQueue });
        this.soundPlayer = soundPlayer;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        soundTemplateQuery = SoundExtension.GetSoundQuery(Entities);
    }

    protected override void OnUpdate()
    {
        while (eventQueue.TryDequeue(out var request))
            Play(request);
    }

    void Play(in SoundEventData request)
    {
        // Requests arrive only through the singleton, which Initialize creates, so the player is
        // set by now.
        if (request.SoundType == SoundType.OneShot)
            soundPlayer!.PlayOneShot(request.Id, request.Position, request.Volume);
        else
            SoundExtension.CreateSoundEntity(GetCommandBuffer(), soundTemplateQuery.Single(), request.Id, request.Position, request.Volume);
    }
}
