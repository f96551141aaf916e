/*
 * Checks the language chosen for different objects, with the real service and resolver on top of
 * fixed branches and parameters. The user's language is "en" throughout and no branch on the
 * device has it, so "en" as a result shows that the fallback was taken.
 */
import { BehaviorSubject } from 'rxjs';
import { SilentLogger } from '../../../testing/silent-logger';
import { testTexts } from '../../../testing/texts';
import { AppParameter } from '../../_model/app-parameter';
import { Branch } from '../../_model/branch';
import { KEZObject } from '../../_model/kez-object';
import { KEZObjectId } from '../../_model/kez-object-id';
import { AppParameterService } from '../app-parameter/app-parameter.service';
import { BranchesService } from '../branches/branches.service';
import { InitializeStatus } from '../initialize/initialize-aware';
import { BranchCustom1Resolver } from './branch-custom1-resolver';
import { CustomerLanguageResolverService } from './customer-language-resolver.service';

const branch = (id: number, custom1?: string) =>
  Branch.fromDto({ id, label: `Branch ${id}`, location: { id } }, { custom1 });

/**
 * Three branches on the device: "FR" in capitals to test the lower-casing, "it" as it is, and one
 * with an empty language.
 */
class LoadedBranches extends BranchesService {
  readonly branches$ = new BehaviorSubject([branch(1, 'FR'), branch(2, 'it'), branch(3, '')]);

  /**
   * Both parts of the id have to match, so a reference without a secondaryId finds only a branch
   * without one.
   */
  getBranchById(id: KEZObjectId | undefined): Branch | undefined {
    return this.branches$.value.find(
      (found) => found.id.kezId === id?.kezId && found.id.secondaryId === id?.secondaryId,
    );
  }

  async updateBranches(): Promise<void> {}
  async updateBranch(): Promise<void> {}
  async presync(): Promise<void> {}
  async postsync(): Promise<void> {}
}

/**
 * Holds nothing but the parameters given, already initialised; the other members are there to
 * satisfy the abstract class.
 */
class LoadedParameters extends AppParameterService {
  readonly initializeStatus$ = new BehaviorSubject(InitializeStatus.INITIALIZED);
  readonly appParameters$;

  constructor(parameters: AppParameter | undefined) {
    super();
    this.appParameters$ = new BehaviorSubject(parameters);
  }

  getFormatLabelForObject(): undefined {}
  getGroupingInfoForObject(): undefined {}
}

/**
 * The members are put straight on the object, where the resolver reads them by name, and the
 * databag replaces the one it had.
 */
function object(objRef: string, members: object = {}, databag = {}): KEZObject {
  return Object.assign(new KEZObject(9, undefined, '', objRef), members, { databag });
}

/**
 * Carries an id but no language, so a language can come only from the lookup in LoadedBranches.
 */
const reference = (kezId: number, objRef = 'kez/Branch') => new KEZObject(kezId, undefined, '', objRef);

describe('the language in which a customer sees a form', () => {
  const logger = new SilentLogger();

  // A null name stands for a parameter that chooses no resolver.
  async function resolve(target: KEZObject, name: string | null = 'branch-custom1'): Promise<string> {
    const translate = testTexts('en');
    const parameters = new AppParameter({ 'kezmc.view.dynform-preview.language-resolver': name });
    const resolver = new BranchCustom1Resolver(logger, translate, new LoadedBranches());
    return new CustomerLanguageResolverService(logger, translate, new LoadedParameters(parameters), [
      resolver,
    ]).resolveLanguage(target);
  }

  // Reference 1 leads to "FR" and so to "fr", while 99 is not on the device. The list "2_1" names
  // branch 2 first, hence "it". The ticket of another owner has the id of branch 1 but another
  // type, so it must not give "fr".
  it.each([
    ['the branch itself', branch(7, 'IT'), 'it'],
    ['a branch without a language', branch(7), 'en'],
    ['the branch of a job', object('kez/ServiceJob', { branch: reference(1) }), 'fr'],
    ['a job without a branch', object('kez/ServiceJob'), 'en'],
    ['a branch whose language is empty', object('kez/ServiceJob', { branch: reference(3) }), 'en'],
    ['a branch that is not on the device', object('kez/ServiceJob', { branch: reference(99) }), 'en'],
    ['the first branch of a tour stop', object('kez/TourStop', {}, { branchidlist: '2_1' }), 'it'],
    ['a tour stop without branches', object('kez/TourStop', {}, { branchidlist: '' }), 'en'],
    ['the branch that owns a ticket', object('kez/DeficiencyTicket', { owner: reference(1) }), 'fr'],
    [
      'a ticket of another owner',
      object('kez/DeficiencyTicket', { owner: reference(1, 'kez/ServiceJob') }),
      'en',
    ],
    ['an object without a branch', object('kez/Employee'), 'en'],
  ])('follows %s', async (_case, target, language) => {
    expect(await resolve(target)).toBe(language);
  });

  // The branch itself says "fr", so "en" proves that the resolver was not asked. The logger is
  // shared by all tests, so the check for warnings needs this test to run before the next one,
  // which causes a warning.
  it('is the user’s own when no resolver is chosen', async () => {
    expect(await resolve(branch(1, 'fr'), null)).toBe('en');
    expect(logger.lines.some(({ level }) => level === 'warn')).toBe(false);
  });

  // The name differs from the real one in its capitals only, which is enough to make it unknown.
  it('is the user’s own when the chosen resolver does not exist', async () => {
    expect(await resolve(branch(1, 'fr'), 'Branch-Custom1')).toBe('en');
    expect(logger.lines.at(-1)).toEqual({
      level: 'warn',
      values: ['CustomerLanguageResolverService', 'unknown resolver defined: ', 'Branch-Custom1'],
    });
  });
});
