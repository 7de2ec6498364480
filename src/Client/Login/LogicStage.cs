namespace Vela.Client;

/// <summary>A step of the login that takes some frames.</summary>
public abstract class LogicStage
{
    public virtual bool Init() => true;
    public virtual void Enter() { }
    public virtual void Exit() { }
    public virtual void Cleanup() { }
    public virtual void Update(int nTick) { }
}

/// <summary>Runs one stage at a time.</summary>
public sealed class SequenceStage : LogicStage
{
    LogicStage? m_pRunStage, m_pNextStage;
    bool m_bNextStage;

    /// <summary>
    /// With the next frame the running stage ends and this one begins, also when it is the same one. None stops the sequence.
    /// </summary>
    public void ReplaceStage(LogicStage? nextStage)
    {
        m_pNextStage = nextStage;
        m_bNextStage = true;
    }

    public override void Enter() => m_pRunStage?.Enter();

    public override void Exit()
    {
        m_pRunStage?.Exit();
        m_pRunStage = m_pNextStage = null;
    }

    public override void Update(int nTick)
    {
        if (m_bNextStage)
        {
            m_bNextStage = false;
            m_pRunStage?.Exit();
            (m_pRunStage, m_pNextStage) = (m_pNextStage, null);
            m_pRunStage?.Enter();
        }
        m_pRunStage?.Update(nTick);
    }
}

/// <summary>Runs any number of stages side by side. They come and go with the next frame.</summary>
public sealed class ParallelStage : LogicStage
{
    readonly List<LogicStage> m_pRunList = [], m_pNewList = [], m_pRemoveList = [];

    public bool AddStage(LogicStage stage)
    {
        if (m_pRunList.Contains(stage) || m_pNewList.Contains(stage))
            return false;
        m_pNewList.Add(stage);
        return true;
    }

    public bool RemoveStage(LogicStage stage)
    {
        if (!m_pNewList.Remove(stage))
            m_pRemoveList.Add(stage);
        return true;
    }

    public override void Enter()
    {
        foreach (var stage in m_pRunList)
            stage.Enter();
    }

    public override void Exit()
    {
        foreach (var stage in m_pRunList)
            stage.Exit();
        m_pRunList.Clear();
        m_pNewList.Clear();
        m_pRemoveList.Clear();
    }

    public override void Update(int nTick)
    {
        // By index, since a stage may bring or end others: those go into the lists that come later, or wait for the next frame.
        for (var i = 0; i < m_pRemoveList.Count; i++)
            if (m_pRunList.Remove(m_pRemoveList[i]))
                m_pRemoveList[i].Exit();
        m_pRemoveList.Clear();
        for (var i = 0; i < m_pNewList.Count; i++)
        {
            m_pRunList.Add(m_pNewList[i]);
            m_pNewList[i].Enter();
        }
        m_pNewList.Clear();
        foreach (var stage in m_pRunList)
            stage.Update(nTick);
    }
}
