using Streethaul.App;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests.Visual;

/// <summary>The middle of a city, built around a player who has just arrived.</summary>
public sealed class BuiltCity : IDisposable
{
    /// <summary>Tests of this collection share one city.</summary>
    [CollectionDefinition(Name)]
    public sealed class Shared : ICollectionFixture<BuiltCity>
    {
        public const string Name = "City";
    }

    public readonly Host Host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    public readonly FeatureProximityVisualizationManager Manager;

    public BuiltCity()
    {
        Servers.Connect(Host);
        Scenes.Define(Host);
        Host.Load("montevideo-centre");
        Manager = Host.FindAll<FeatureProximityVisualizationManager>().Single();
        var tiles = Host.FindAll<TilesAround>().Single();
        Host.StepUntil(() => tiles.IsBuilt, 1 / 30f);

        // The streets that were found last are still being bent.
        for (var frame = 0; frame < 5; frame++)
            Host.Step(1 / 30f);
    }

    public void Dispose() => Host.Dispose();

    public IEnumerable<MeshRenderer> Shown(params string[] names) =>
        Host.FindAll<MeshRenderer>().Where(r => r.IsVisible && r.Mesh is not null && names.Contains(r.Object.Name));
}
