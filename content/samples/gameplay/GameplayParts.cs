using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>What a gameplay scene is put together from, for those that add something of their own.</summary>
/// <param name="Services">Live as long as the scene.</param>
/// <param name="Eye">The main camera.</param>
sealed record GameplayParts(CityParts City, SceneObject Services, SceneObject Eye, PlayerSession Session, PlayerActorTracker Player);
