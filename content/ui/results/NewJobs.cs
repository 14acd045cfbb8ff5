namespace Streethaul.Content;

/// <summary>Names jobs that the company gets only from its new level on. They are on offer when the list of jobs is renewed.</summary>
sealed class NewJobs : SceneComponent
{
    const int MostNames = 2;

    protected override void TurnedOn()
    {
        var player = Game.Instance.Player;
        var jobs = player.Missions.Mission_GetAllAccessible().FindAll(job => job.playerLevelRequirement == player.levelData.Level);
        var names = string.Join(", ", jobs.Take(MostNames).Select(job => job.nameIdentifier));
        var others = jobs.Count - MostNames;
        Get<Label>()!.Text = jobs.Count == 0 ? "" : $"Soon on offer: {names}{(others > 0 ? $" and {others} more" : "")}";
    }
}
