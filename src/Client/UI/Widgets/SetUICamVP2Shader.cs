namespace Vela.Client;

/// <summary>Tells the interface's shaders how its camera sees, whenever that shows more or less.</summary>
public class SetUICamVP2Shader : Script
{
    const string Matrix = "UI_CAM_MATRIX_VP";
    const float Same = .01f;

    float size;

    public float Size
    {
        set
        {
            if (MathF.Abs(value - size) <= Same)
                return;
            size = value;
            ShaderValues.SetMatrix(Matrix, Get<Camera>()!.CardProjection);
        }
    }

    protected override void FirstFrame() => LateFrame();
    protected override void LateFrame() => Size = Get<Camera>()!.orthographicSize;
}
