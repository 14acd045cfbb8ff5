/*
 * Starts the sound level with a listener of its own and dummy services, places a turned player
 * away from the origin, and checks that the sound world listens from there.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Sound;
using Xunit;

namespace Streethaul.Tests.Sim;

public class ListenerTest
{
    [Fact]
    public void Sounds_can_be_heard_from_the_player_instead_of_the_camera()
    {
        using var host = new Host();
        host.Load("Town", scene => scene.Create("sounds").Add<SoundLevelInitializer>(s =>
        {
            s.Construct(
                new DummySoundService(),
                new DummySoundPlayer(),
                new SoundLevelConfig { customAudioListener = true, crowdSound = false },
                builtInSoundService: null);
            s.Initialize();
        }));
        var entities = DefaultWorldUtils.EntityManager;
        var player = entities.Create(ComponentType.Of<PlayerTag>(), ComponentType.Of<LocalTransform>(), ComponentType.Of<LocalToWorld>());
        var towardsEast = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2);
        entities.Write<LocalTransform>(player) = LocalTransform.At(new Vector3(40, 2, 7), towardsEast);
        // The player is created after the scene has been loaded, so several frames pass before the
        // listener is read.
        for (var frame = 0; frame < 4; frame++)
            host.Step(0.02f);
        var heard = SoundWorld.Of(host).Take();
        Assert.Equal(new Vector3(40, 2, 7), heard.ListenerPosition);
        // A quaternion and its negative describe the same rotation, so the sign of the dot product
        // is dropped; a value near 1 means the same heading.
        Assert.True(MathF.Abs(Quaternion.Dot(towardsEast, heard.ListenerRotation)) > 0.999f);
        Assert.Empty(host.LogLines.Errors);
    }
}
