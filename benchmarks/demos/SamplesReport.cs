/*
 * Steps a calm street and a loud one alternately, so that a slow spell of the machine falls on
 * both, and prints the median time and the mean allocation of a frame. Each Street builds its own
 * host, loads the scene, puts the police round the player and, in the loud copy, holds the pointer
 * down. Run steps both through a warm-up, calls Forget to drop what that recorded, and only then
 * takes the frames that the figures rest on.
 */
using System.Numerics;
using Streethaul.App;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Samples;

namespace Streethaul.Bench;

/// <summary>
/// Runs two copies of a street side by side, one frame of each in turn. In one copy, the player, his mates and the police shoot.
/// </summary>
static class SamplesReport
{
    const float FrameSeconds = 1 / 60f;
    const int WarmUp = 900, Frames = 1200;

    /// <summary>Metres from the player to each officer. At this distance all officers hear the first shot.</summary>
    const float OfficerDistance = 9;

    public static void Run()
    {
        using var calm = new Street(fights: false);
        using var loud = new Street(fights: true);
        for (var i = 0; i < WarmUp; i++)
        {
            calm.Step();
            loud.Step();
        }
        calm.Forget();
        loud.Forget();
        for (var i = 0; i < Frames; i++)
        {
            calm.Step();
            loud.Step();
        }
        var frame = Figures.Median(calm.Times);
        Figures.Tell("a frame on foot without shots", frame, "ms");
        Figures.Tell($"a frame in which {loud.Shooters:0.#} people shoot", Figures.Median(loud.Times), "ms");
        // Dividing the medians makes the result less dependent on the machine: 6 ms against 5 ms
        // gives 1.2.
        Figures.Show("  relative to the frame without shots", Figures.Median(loud.Times) / frame, 1.3, "");
        Figures.Tell("bytes allocated in a calm frame", calm.Bytes / (double)Frames, "B");
        Figures.Tell("bytes allocated in a loud frame", loud.Bytes / (double)Frames, "B");
    }

    sealed class Street : IDisposable
    {
        readonly Host host = new() { Random = new SeededRandom(1) };
        readonly PictureTaker taker = new();
        readonly NpcBehaviourEntity[] people;
        int shooting;

        public Street(bool fights)
        {
            StartScenes.Define(host);
            VisibleWorld.Of(host).WindowSize = new(1280, 720);
            host.Load("on-foot");
            for (var time = 0f; time < 3; time += FrameSeconds)
                host.Step(FrameSeconds);
            // Collected once, after three simulated seconds. Anyone who appears later is neither
            // healed nor counted in Step.
            people = [.. host.FindAll<NpcBehaviourEntity>()];
            GatherOfficers();
            if (fights)
                HoldTrigger();
        }

        public List<double> Times { get; } = [];
        public long Bytes { get; private set; }
        /// <summary>
        /// The mean number of shooters per frame: 3600 counted over 1200 frames gives 3. It is NaN
        /// until the first Step after Forget.
        /// </summary>
        public double Shooters => shooting / (double)Times.Count;

        SceneObject Player => host.FindAll<PlayerActorTracker>().Single().Actor!;

        public void Dispose() => host.Dispose();

        public void Forget()
        {
            Times.Clear();
            Bytes = 0;
            shooting = 0;
        }

        public void Step()
        {
            // Healing comes before the first reading and counting the shooters after the last, so
            // neither is part of the figures.
            foreach (var person in people)
                person.SetHealth(40); // keeps all of them alive until the end of the report
            // This counts the allocations of all threads in the process, so work that the frame
            // hands to other threads is included.
            var allocated = GC.GetTotalAllocatedBytes(precise: true);
            var start = ThreadClock.Milliseconds;
            host.Step(FrameSeconds);
            taker.Take(host);
            Times.Add(ThreadClock.Milliseconds - start);
            Bytes += GC.GetTotalAllocatedBytes(precise: true) - allocated;
            shooting += people.Count(static person => person.WeaponHolder.CurrentWeapon is { IsShooting: true });
        }

        void GatherOfficers()
        {
            var officers = people.Where(static person => person.npcType == NpcEntityShapeType.Police).ToArray();
            for (var i = 0; i < officers.Length; i++)
            {
                // Spreads the officers evenly over a circle. With four of them, the offsets from
                // the player are (9, 0, 0), (0, 0, 9), (-9, 0, 0) and (0, 0, -9).
                var (sin, cos) = MathF.SinCos(MathF.Tau * i / officers.Length);
                var entity = officers[i].Get<IHybridEntityRef>()!.RelatedEntity;
                host.EntityWorld!.Entities.Write<LocalTransform>(entity).Position =
                    Player.Transform.Position + new Vector3(cos, 0, sin) * OfficerDistance;
            }
        }

        void HoldTrigger()
        {
            // The point lies on the line from the player to the first officer. The pointer moves
            // there before it is pressed, and no release is posted, so one press has to last for
            // the whole report.
            var aim = host.FindAll<Camera>().First().WorldToScreen(Player.Transform.Position + Vector3.UnitX * 4);
            host.Input.Post(InputEvent.PointerMoved(new(aim.X, aim.Y), Vector2.Zero));
            host.Input.Post(InputEvent.PointerDown(new(aim.X, aim.Y)));
        }
    }
}
