/*
 * Declares extensions with empty bodies; DAnimatorControl's own methods of those names bind first.
 */
namespace Vela.Client;
public static class TmpAnim { public static void AlloceAgent(this DAnimatorControl c, SceneObject? o) { } public static void DisposeAgent(this DAnimatorControl c, SceneObject? o) { } }
