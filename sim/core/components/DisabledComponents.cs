/*
 * Adds the component first and then disables it, either directly or as two commands recorded in
 * that order for playback.
 */
namespace Streethaul.Sim;

/// <summary>Adds components that start disabled.</summary>
static class DisabledComponents
{
    public static void AddDisabled<T>(this EntityManager entities, Entity entity)
    {
        entities.Add<T>(entity);
        entities.SetEnabled<T>(entity, false);
    }

    public static void AddDisabled<T>(this EntityCommandBuffer commands, Entity entity)
    {
        commands.Add<T>(entity);
        commands.SetEnabled<T>(entity, false);
    }
}
