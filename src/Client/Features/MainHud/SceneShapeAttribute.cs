namespace Vela.Client;

/// <summary>
/// Marks a method of <see cref="PlayerMainPanel"/> that gives the main screen its shape in scenes of a kind, each time the role
/// is ready there: (). Before anything else it has <see cref="GameSceneManager.mSceneChanged"/> call the method that undoes it
/// all. That one takes itself out first; it runs with the data of the next scene, and perhaps without a role.
/// </summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
public sealed class SceneShapeAttribute(SceneMode mode) : Attribute
{
    public SceneMode Mode => mode;
}
