using System.Globalization;
using Streethaul.Engine;
using Streethaul.Shell;

namespace Streethaul.App;

/// <summary>Writes the events of the player, such as a finished job, to the log.</summary>
sealed class LoggedEvents : IAnalytics
{
    public void Log(string name, params (string Name, int Value)[] parameters) =>
        Engine.Log.Info(
            $"event {name}{string.Concat(parameters.Select(p => string.Create(CultureInfo.InvariantCulture, $" {p.Name}={p.Value}")))}");
}
