namespace Streethaul.Sim.Roads;

/// <summary>A single lamp that changes its colour. It is never off, because the next colour replaces the last one.</summary>
public class TrafficLightCubeFrame : TrafficLightFrameBase
{
    static readonly Color yellow = new(1, 235 / 255f, 4 / 255f);

    public MeshRenderer? lightMesh;
    public string materialColorName = "_BaseColor";

    PropertyBlock block = null!;

    public override bool HasYellowLight => true;

    protected override void Wake() => block = new PropertyBlock();

    public override void SwitchLight(LightColor lightColor, bool isOn)
    {
        if (!isOn || lightMesh is null)
            return;
        block.SetColor(materialColorName, GetColor(lightColor));
        lightMesh.Properties = block;
    }

    static Color GetColor(LightColor lightColor) => lightColor switch
    {
        LightColor.Red => new Color(1, 0, 0),
        LightColor.Yellow => yellow,
        LightColor.Green => new Color(0, 1, 0),
        _ => Color.Clear,
    };
}
