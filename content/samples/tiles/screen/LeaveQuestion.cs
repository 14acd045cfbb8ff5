using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Asks before the player leaves, because the town that he has built isn't saved.</summary>
static class LeaveQuestion
{
    /// <summary>Escape opens the question, and closes it again.</summary>
    public static void Add(ResetManagerShared exit, Func<bool> hasBuilt)
    {
        var isSure = false;
        var question = new TownQuestion(exit.Object.Scene, "Your town isn't saved. Leave it all the same?", "Stay", "Leave it", Leave);
        exit.MayLeave = () =>
        {
            if (isSure || !hasBuilt())
                return true;
            question.Switch();
            return false;
        };

        void Leave()
        {
            isSure = true;
            exit.DoReset();
        }
    }
}
