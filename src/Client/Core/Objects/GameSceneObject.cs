/*
 * Keeps the place, destination, movement figures, mode and link of an object in the scene as plain
 * stored values. Setters overwrite them unchecked, getters read them back, and nothing here moves
 * the object or tells a listener. Place and destination can each be given as coordinates or as a
 * grid index through overloads of one name, and both ways write the same orientation field.
 */
namespace Vela.Client.Core;

/// <summary>An object in the scene: where it is, where it goes and what it hangs on.</summary>
public interface IGameSceneObject : IGameObject
{
    float GetPosiX();
    float GetPosiY();
    float GetPosiZ();
    float GetOrient();

    float GetDestX();
    float GetDestY();
    float GetDestZZ();
    float GetDestOrient();
    float GetMoveSpeed();
    float GetRotateSpeed();
    float GetJumpSpeed();
    float GetGravity();

    // Some scenes count places in a grid. Grid and coordinates are set apart and leave each other alone.
    int GetPosiIndex();
    int GetDestIndex();

    void SetMode(int value);
    int GetMode();

    bool SetLocation(float x, float y, float z, float orient);
    void SetLocation(int index, float orient);
    bool SetDestination(float x, float y, float z, float orient, float move_speed, float rotate_speed, float jump_speed, float gravity);
    void SetDestination(int index, float orient, float move_speed);

    /// <summary>Ident of the object that this one is linked to.</summary>
    void SetLinkIdent(string value);
    string? GetLinkIdent();
    float GetLinkX();
    float GetLinkY();
    float GetLinkZ();
    float GetLinkOrient();
    bool SetLinkPos(float x, float y, float z, float orient);
}

public sealed class GameSceneObject : LGameObject, IGameSceneObject
{
    float m_fPosiX, m_fPosiY, m_fPosiZ, m_fOrient;
    float m_fDestX, m_fDestY, m_fDestZ, m_fDestOrient;
    float m_fMoveSpeed, m_fRotateSpeed, m_fJumpSpeed, m_fGravity;
    int m_nPosiIndex, m_nDestIndex, m_nMode;
    /// <summary>
    /// Null until SetLinkIdent is first called.
    /// </summary>
    string? m_strLinkIdent;
    float m_fLinkX, m_fLinkY, m_fLinkZ, m_fLinkOrient;

    public float GetPosiX() => m_fPosiX;
    public float GetPosiY() => m_fPosiY;
    public float GetPosiZ() => m_fPosiZ;
    public float GetOrient() => m_fOrient;

    public float GetDestX() => m_fDestX;
    public float GetDestY() => m_fDestY;
    public float GetDestZZ() => m_fDestZ;
    public float GetDestOrient() => m_fDestOrient;
    public float GetMoveSpeed() => m_fMoveSpeed;
    public float GetRotateSpeed() => m_fRotateSpeed;
    public float GetJumpSpeed() => m_fJumpSpeed;
    public float GetGravity() => m_fGravity;

    public int GetPosiIndex() => m_nPosiIndex;
    public int GetDestIndex() => m_nDestIndex;
    public void SetMode(int value) => m_nMode = value;
    public int GetMode() => m_nMode;

    public bool SetLocation(float x, float y, float z, float orient)
    {
        (m_fPosiX, m_fPosiY, m_fPosiZ, m_fOrient) = (x, y, z, orient);
        // Nothing is checked, so there is no refusal to report.
        return true;
    }

    /// <summary>
    /// Leaves x, y and z alone but overwrites the orientation that both overloads share: after
    /// SetLocation(1, 2, 3, 0) and SetLocation(7, 1.5f) the position is 1, 2, 3, the index 7 and
    /// the orientation 1.5.
    /// </summary>
    public void SetLocation(int index, float orient) => (m_nPosiIndex, m_fOrient) = (index, orient);

    public bool SetDestination(float x, float y, float z, float orient, float move_speed, float rotate_speed, float jump_speed, float gravity)
    {
        (m_fDestX, m_fDestY, m_fDestZ, m_fDestOrient) = (x, y, z, orient);
        (m_fMoveSpeed, m_fRotateSpeed, m_fJumpSpeed, m_fGravity) = (move_speed, rotate_speed, jump_speed, gravity);
        return true;
    }

    /// <summary>
    /// Rotate speed, jump speed, gravity and the coordinates keep what the longer overload last
    /// stored, or zero if it never ran.
    /// </summary>
    public void SetDestination(int index, float orient, float move_speed) =>
        (m_nDestIndex, m_fDestOrient, m_fMoveSpeed) = (index, orient, move_speed);

    public void SetLinkIdent(string value) => m_strLinkIdent = value;
    public string? GetLinkIdent() => m_strLinkIdent;
    public float GetLinkX() => m_fLinkX;
    public float GetLinkY() => m_fLinkY;
    public float GetLinkZ() => m_fLinkZ;
    public float GetLinkOrient() => m_fLinkOrient;

    /// <summary>
    /// Does not touch the ident, so linking to another object takes SetLinkIdent as well; the order
    /// of the two calls does not matter here.
    /// </summary>
    public bool SetLinkPos(float x, float y, float z, float orient)
    {
        (m_fLinkX, m_fLinkY, m_fLinkZ, m_fLinkOrient) = (x, y, z, orient);
        return true;
    }
}
