/*
 * Gives each talker whose SwitchTalkingTime has come a random state from TalkingStates, draws the
 * time of the next change and switches on UpdateCustomAnimationTag. The query takes only talkers
 * with that tag off, so one gets no further gesture until other code has switched it off again.
 */
using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Changes the gestures of talking pedestrians every few seconds.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class SwitchTalkingKeySystem : EntitySystem
{
    Query talkers = null!;

    protected override void OnCreate()
    {
        talkers = Entities.Query().All<TalkComponent, AnimationStateComponent>().Off<UpdateCustomAnimationTag>();
        RunsOnlyWith(talkers);
    }

    protected override void OnUpdate()
    {
        var settings = Entities.Singleton<TalkSpawnSettingsReference>().Config;
        // NextInt needs at least one state to choose from.
        if (settings.TalkingStates.Count == 0)
            return;
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in talkers)
        {
            var talks = chunk.Write<TalkComponent>();
            var animations = chunk.Write<AnimationStateComponent>();
            var isChanged = chunk.Enabled<UpdateCustomAnimationTag>();
            foreach (var i in chunk)
            {
                // A time of 0 is due at once. With now = 100 and limits of 3 and 8, the next
                // change falls between 103 and 108.
                if (talks[i].SwitchTalkingTime > now)
                    continue;
                var random = VantrelMathematicsExtension.GetRandomGen(now, chunk.Entities[i]);
                animations[i].NewAnimationState = settings.TalkingStates[random.NextInt(settings.TalkingStates.Count)];
                talks[i].SwitchTalkingTime = now + random.NextDouble(settings.MinMaxSwitchDuration.X, settings.MinMaxSwitchDuration.Y);
                isChanged[i] = true;
            }
        }
    }
}
