using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>The parts of a gameplay scene, handed to scenes that add something of their own.</summary>
/// <param name="Services">The object that has the scene's services.</param>
/// <param name="Eye">The main camera.</param>
sealed record GameplayParts(CityParts City, SceneObject Services, SceneObject Eye, PlayerSession Session, PlayerActorTracker Player);
