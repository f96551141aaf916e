import type { Employee } from '../../_model/employee';
import { KEZObject } from '../../_model/kez-object';

/** The people of the same supervisor with that supervisor, who may be the user. */
export function teamOfSupervisor(downloaded: Employee[], me: Employee | undefined): Employee[] {
  if (!me) throw new Error('The back end sent no employee with the name of the signed-in user');
  const leader = (me.assignedSvEmp ?? me).id;
  return downloaded.filter(
    (employee) =>
      KEZObject.equals(employee.id, me.id) ||
      KEZObject.equals(employee.id, leader) ||
      KEZObject.equals(employee.assignedSvEmp?.id, leader),
  );
}

/** The members of the previous team who are still employed, in their order, else the user alone. */
export function keepTeam(downloaded: Employee[], me: Employee | undefined, previous: Employee[]): Employee[] {
  const team = previous.flatMap(
    ({ id }) => downloaded.find((employee) => KEZObject.equals(employee.id, id)) ?? [],
  );
  return team.length || !me ? team : [me];
}
