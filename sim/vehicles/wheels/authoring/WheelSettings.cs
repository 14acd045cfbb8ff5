using System.Reflection;

namespace Streethaul.Sim.Vehicles.Wheels;

/// <summary>
/// Copies the numbers and switches that a template and an authored car have under the same names. Curves aren't copied.
/// </summary>
static class WheelSettings
{
    static readonly (FieldInfo Template, FieldInfo Car)[] shared =
    [
        .. from template in typeof(VehicleCustomTemplate).GetFields()
           let car = typeof(VehicleAuthoring).GetField(template.Name)
           where car is not null && car.FieldType.IsValueType
           select (template, car),
    ];

    public static void Copy(VehicleAuthoring from, VehicleCustomTemplate to)
    {
        foreach (var (template, car) in shared)
            template.SetValue(to, car.GetValue(from));
    }

    public static void Copy(VehicleCustomTemplate from, VehicleAuthoring to)
    {
        foreach (var (template, car) in shared)
            car.SetValue(to, template.GetValue(from));
    }
}
