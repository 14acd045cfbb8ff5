/*
 * Compares the settings in stages and reports each mismatch through Warn, without changing or
 * returning anything. The entity type is first held against the kind of simulation; the later
 * checks are reached only if Kelvo simulation and traffic are both on. One call can log several
 * messages, and as TemplateConversion calls Report for each template, the same messages recur with
 * each of them.
 */
namespace Streethaul.Sim.Traffic;

/// <summary>Logs traffic settings that contradict each other. The conversion goes on all the same.</summary>
static class ConversionChecks
{
    public static void Report(TrafficConversionSettings settings)
    {
        // The city's common type; a template's VehicleOverrideTypeComponent plays no part here.
        var type = settings.Common.EntityType;
        var isKelvo = settings.Core.KelvoSimulation;
        // Exactly one of the two must hold: Kelvo simulation, or the type
        // HybridEntityScenePhysics. Both together give this message, neither gives the next one.
        if (isKelvo && type == EntityType.HybridEntityScenePhysics)
            Warn($"Selected entity type '{type}', but Kelvo simulation enabled in the general settings.");
        if (!isKelvo && type != EntityType.HybridEntityScenePhysics)
            Warn($"Selected entity type '{type}', but Hybrid Scene simulation enabled in the general settings.");
        if (!isKelvo || !settings.Features.HasTraffic)
            return;

        if (!settings.HasEntityPhysics && type == EntityType.PureEntityCustomPhysics)
            Warn("Selected vehicle has custom physics, but physics is disabled in the general settings. Make sure physics is enabled.");
        if (settings.Common.DetectObstacleMode == DetectObstacleMode.RaycastOnly)
        {
            if (!settings.HasEntityPhysics)
                Warn(
                    "Selected detect obstacle type is raycast, but physics is disabled in the general settings. Make sure physics is enabled.");
            if (settings.Common.CullPhysics)
                Warn(
                    "Selected detect obstacle type is raycast, but culling physics is enabled. Make sure culling is disabled or select another detect obstacle type in the traffic settings.");
            if (type == EntityType.PureEntityNoPhysics)
                Warn("Selected detect obstacle type is raycast, but unsupported PureEntityNoPhysics type is selected for traffic.");
        }
        // Past this return only the pedestrian raycast is checked, so a check that doesn't depend
        // on it belongs above.
        if (settings.Common.DetectNpcMode != DetectNpcMode.Raycast)
            return;
        if (!settings.HasEntityPhysics)
            Warn("Selected detect npc type is raycast, but physics is disabled in the general settings. Make sure physics is enabled.");
        if (!settings.PedestriansHavePhysics)
            Warn(
                "Selected detect npc type is raycast, but pedestrian has no physics. Make sure physics is enabled in the pedestrian settings.");
    }

    static void Warn(string message) => Log.Info("TrafficEntityBakingUtils. " + message);
}
