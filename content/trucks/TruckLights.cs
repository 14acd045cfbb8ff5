namespace Streethaul.Content;

/// <summary>Adds the truck's lamps as objects that the light controller switches on and off.</summary>
static class TruckLights
{
    /// <param name="sprung">The part of the truck that moves on its springs. The lamps are fixed to it.</param>
    public static PalloweLightController Add(SceneObject truck, SceneObject sprung)
    {
        SceneObject[] Lamp(Mesh mesh, Mesh? halo = null) => [Parts.AddLamps(sprung, mesh, halo)];
        SceneObject[] Beam(Mesh mesh)
        {
            var beam = Parts.AddBeam(truck, mesh);
            beam.Add<StaysLevel>();
            return [beam];
        }

        return truck.Add<PalloweLightController>(l =>
        {
            l.lowBeamHeadlights = Lamp(TruckLamps.Headlamps, TruckLamps.HeadHalo);
            l.highBeamHeadlights = Lamp(TruckLamps.HighBeams);
            l.rearLights = Lamp(TruckLamps.TailLamps, TruckLamps.TailHalo);
            l.lowBeamSpotlights = Beam(HeadlightBeam.Low);
            l.highBeamSpotlights = Beam(HeadlightBeam.High);
            l.brakeLights = Lamp(TruckLamps.BrakeLamps, TruckLamps.BrakeHalo);
            l.reverseLights = Lamp(TruckLamps.ReverseLamps);
            l.leftTurnLights = Lamp(TruckLamps.IndicatorsLeft, TruckLamps.HaloLeft);
            l.rightTurnLights = Lamp(TruckLamps.IndicatorsRight, TruckLamps.HaloRight);
        });
    }
}
