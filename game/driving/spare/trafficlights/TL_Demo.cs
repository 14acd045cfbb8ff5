using static Dravelin.TrafficLightManager;

namespace Dravelin;

/// <summary>Starts all traffic lights after a delay, and lets one of them fail now and then.</summary>
public sealed class TL_Demo : SceneComponent
{
    public float initialDelay = 5, malfunctionMinTime = 10, malfunctionMaxTime = 30, malfunctionDelay = 60; // seconds

    TrafficLightManager[] mTrafficManagers = [];
    float[] mMalfunctionTimers = [];
    double mStartTime, mNextMalfunctionTime;
    bool mWasInitialDelay;

    /// <summary>Runs after the managers, because their start would override the program that is set here.</summary>
    public override int Order => 10;

    protected override void FirstFrame()
    {
        mStartTime = Host.Time.Now;
        mNextMalfunctionTime = mStartTime + initialDelay + malfunctionDelay;
        mTrafficManagers = [.. Host.FindAll<TrafficLightManager>()];
        mMalfunctionTimers = new float[mTrafficManagers.Length];
        foreach (var manager in mTrafficManagers)
            manager.ChangeProgram(Program.Malfunction);
    }

    protected override void EachFrame()
    {
        if (!mWasInitialDelay)
        {
            if (Host.Time.Now - mStartTime <= initialDelay)
                return;
            mWasInitialDelay = true;
            foreach (var manager in mTrafficManagers)
                manager.ChangeProgram(Program.Main);
            return;
        }
        for (var i = 0; i < mMalfunctionTimers.Length; i++)
            mMalfunctionTimers[i] = MathF.Max(0, mMalfunctionTimers[i] - Host.Time.Delta);
        if (Host.Time.Now >= mNextMalfunctionTime)
            FailOne();
        for (var i = 0; i < mTrafficManagers.Length; i++)
            if (mTrafficManagers[i].GetProgram() == Program.Malfunction && mMalfunctionTimers[i] == 0)
                mTrafficManagers[i].ChangeProgram(Program.Main);
    }

    /// <summary>Nothing happens if the chosen light has already failed; the next frame chooses again.</summary>
    void FailOne()
    {
        if (mTrafficManagers.Length == 0)
            return;
        var i = Host.Random.Next(mTrafficManagers.Length);
        if (mTrafficManagers[i].GetProgram() != Program.Main)
            return;
        mTrafficManagers[i].ChangeProgram(Program.Malfunction);
        mMalfunctionTimers[i] = malfunctionMinTime + (malfunctionMaxTime - malfunctionMinTime) * Host.Random.NextSingle();
        mNextMalfunctionTime = Host.Time.Now + malfunctionDelay;
    }
}
